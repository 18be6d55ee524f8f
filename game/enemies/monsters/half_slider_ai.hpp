// The half-slider, a man on a spider's body. It fights with its forelegs, and with whatever its hands hold.
#pragma once
#include "game/enemies/controller/enemy_controller.hpp"
#include "game/enemies/controller/tools/strikes.hpp"
#include "game/enemies/framework/blockable_attacker.hpp"

class HalfSliderAi : public EnemyController, public IBlockableAttacker {
 public:
  void SetUpStates(StateMachine& stateMachine) override;
  float AttackReach() const override { return std::max({_attackRange, _attackRangeSpear, _armedFarAttackRange}); }
  void Blocked(DamageValidationEventArgs&) override;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  class State_Battle;
  class State_Attack;

  void ReactToHit(const DamageTakenEventArgs& hit) override;

  Attackers _attackers;  // the first is its own body; the others are volumes for the weapon
  float _armedFarAttackRange = 2.9f, _attackRangeSpear = 1.5f;
};
