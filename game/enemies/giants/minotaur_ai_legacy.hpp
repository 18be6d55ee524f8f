// The lesser minotaur: runs at its target and strikes with its axe, its fists or a hoof. Light hits don't stop it.
#pragma once
#include "game/enemies/controller/enemy_controller.hpp"
#include "game/enemies/framework/blockable_attacker.hpp"

class MinotaurAI_Legacy : public EnemyController, public IBlockableAttacker {
 public:
  MinotaurAI_Legacy() { _attackRange = 0; }

  void SetUpStates(StateMachine& stateMachine) override;
  void Blocked(DamageValidationEventArgs&) override { Flinch("Blocked"); }
  void Describe(Fields& f) override;

 private:
  class State_IdleWalk;
  class State_Chase;
  class State_Attack;

  void Steer(Vec3 direction) override;
  bool ReactsTo(const DamageTakenEventArgs&) override { return true; }
  void ReactToHit(const DamageTakenEventArgs& hit) override { WakeUp(hit); }
  void Collapse(const DamageTakenEventArgs&) override { FallAndLieStill().Detach(); }
  Task<> FallAndLieStill();

  bool _idleWalk = true;  // if not, it idles where it stands
};
