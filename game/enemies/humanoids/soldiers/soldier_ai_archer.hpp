// The soldier with bow, staff or wand, who guards a post. After _blockingCapacity blows on his shield his guard breaks;
// a heavy blow counts as three.
#pragma once
#include "game/enemies/humanoids/archers/archer_ai.hpp"

class SoldierAi_Archer : public ArcherAI, public IDotCompatibleProvider<IStunable> {
 public:
  ADot& Stunable();
  ADot& Implementation(IStunable) override { return Stunable(); }

  void SetUpStates(StateMachine& stateMachine) override;
  void GoToInitialState(StateMachine& stateMachine) override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  class State_Idle;
  class State_RelaxedWalk;

  const Manner& KindsManner() const override;
  Name Footwork() const override;
  bool ShowsAimIndicator() const override { return false; }
  bool IsStunned() const;

  bool MayNotice() const override { return !IsStunned(); }
  // Includes kicks that break his guard, which the base class leaves out.
  bool ReactsTo(const DamageTakenEventArgs& hit) override { return EnemyController::ReactsTo(hit); }
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  void ReactToBrokenGuard() override {}
  void CountBlock(const DamageTakenEventArgs& hit);
  Task<> BreakGuard();

  int _blockingCapacity = 4, _currentBlockingCapacity = 0;
  bool _run = false;  // he runs back to his post, instead of walking
};
