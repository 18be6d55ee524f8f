// The giant turtle: slow, and hard to stagger. It takes several blows before it flinches.
#pragma once
#include "game/enemies/controller/tools/strikes.hpp"
#include "game/enemies/framework/beast.hpp"
#include "game/enemies/monsters/monster_controller.hpp"
#include "game/player/hero/attacker_marks.hpp"

class TurtleAI : public MonsterController, public IUnlikelyKiller, public IBeastKind {
 public:
  void SetUpStates(StateMachine& stateMachine) override;
  Ptr<AudioEffect> AlertSound() const override { return _alert; }
  void Blocked(DamageValidationEventArgs&) override;
  std::string_view AchievementId() const override { return "achievement-killed-by-turtle"; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  class State_Attack;

  bool ReactsTo(const DamageTakenEventArgs& hit) override { return IsFirstHurt(hit); }
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  void Collapse(const DamageTakenEventArgs& death) override;

  Attackers _attackers;
  std::vector<Ref<Collider>> _additionalColliders;  // switched off when it dies
  Ptr<AudioEffect> _bite;
  int _hitReactCapacity = 5;  // light blows until it first flinches; a heavy one counts twice
  int _currentHitReactCapacity = 0;
};
