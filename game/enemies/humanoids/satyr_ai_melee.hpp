// The satyr that circles and fights with blade, spear, fists or hoof, and leaps from ledges in ambushes.
#pragma once
#include "game/enemies/framework/blockable_attacker.hpp"
#include "game/enemies/humanoids/humanoid_controller.hpp"
#include "game/enemies/humanoids/interception.hpp"

class SatyrAI_Melee : public HumanoidController, public IBlockableAttacker {
 public:
  // For set pieces that move it off a ledge while its AI is disabled.
  void PlayLeapReady();
  void PlayLeapStandUp();
  void PlayLeapTakeOff(float airSeconds);
  Task<bool> PlayLeapLanding();  // done when it stands again

  bool CanIntercept() const { return _interception.CanIntercept(); }

  void SetUpStates(StateMachine& stateMachine) override;
  float AttackReach() const override { return std::max({_attackRange, _attackRangeSpear, _armedFarAttackRange}); }
  void Blocked(DamageValidationEventArgs& args) override;
  void Initialize(const SpawnOverrides& overrides) override;
  void Describe(Fields& f) override;

 private:
  class State_Battle;
  class State_Attack;

  void EachFrame() override;
  bool HoldsSpear() const;
  Ptr<ITransitionResult> PlayLeap(Name withMace, Name withSpear, float crossFade);
  void SubscribeStrike(ITransitionResult& blow, Any kickTag = nullptr);
  void Strike(bool withWeapon, const Any& kickTag);

  Ref<MeleeAttacker> _attacker;
  bool _damageFromAttacker = false;  // even blows of the weapon deal the damages of _attacker
  float _attackRangeSpear = 1.5f, _armedFarAttackRange = 2.9f;
  Interception _interception;
};
