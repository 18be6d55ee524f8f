// The fish-man with claws, mace or spear, who dodges and taunts until his target is in reach.
#pragma once
#include "game/enemies/framework/blockable_attacker.hpp"
#include "game/enemies/humanoids/fishmen/fishman_controller.hpp"

class FishmenAI_Melee : public FishmanController, public IBlockableAttacker {
 public:
  static constexpr int BellyShape = 7;  // the blend shape that would show through a cuirass

  void LeapSwing() override;
  void LeapStrike() override { WeaponHit(); }

  void SetUpStates(StateMachine& stateMachine) override;
  float AttackReach() const override { return std::max(_attackRange, _attackRangeSpear); }
  void Blocked(DamageValidationEventArgs& args) override;
  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  class State_Chase;
  class State_Battle;
  class State_Attack;
  class State_LeashReturn;

  bool ReactsTo(const DamageTakenEventArgs& hit) override;
  bool HoldsSpear() const;
  Name Locomotion() const;
  Name Turn() const;
  void WeaponHit();
  void BodyArmourChanged(IEquipmentSlot& slot);

  float _attackRangeSpear = 1.5f;
  Ptr<AudioEffect> _tauntScream, _tauntHit;
};
