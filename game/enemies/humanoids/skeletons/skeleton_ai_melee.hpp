// The skeleton with blade, spear or mace. Some parry. Summoned ones fight with the hero's moves, and follow their
// leader if they have one.
#pragma once
#include <memory>

#include "game/enemies/framework/blockable_attacker.hpp"
#include "game/enemies/humanoids/ally_melee_attack.hpp"
#include "game/enemies/humanoids/humanoid_controller.hpp"
#include "game/enemies/humanoids/interception.hpp"
#include "game/enemies/humanoids/shield_bash.hpp"
#include "game/enemies/humanoids/skeletons/following.hpp"
#include "game/enemies/humanoids/skeletons/summoned_skeleton_voice.hpp"

class SkeletonAi_Melee : public HumanoidController, public IBlockableAttacker {
 public:
  bool HoldsParryGuard() const { return _animator->Is("blocking") && !_ai->AttacksBlocked(); }
  // Cancels the blow of a melee weapon from near and in front, and returns the attacker. Null if there is nothing to
  // parry.
  static Ref<CharacterBase> TryParry(DamageValidationEventArgs& args, const Transform& defender, bool blocking);

  void SetUpStates(StateMachine& stateMachine) override;
  float AttackReach() const override { return std::max({_attackRange, _attackRangeSpear, _armedFarAttackRange}); }
  void Blocked(DamageValidationEventArgs& args) override;
  void Initialize(const SpawnOverrides& overrides) override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  class State_IdleStay;
  // skeleton_states.hpp
  class State_Battle;
  class State_Attack;

  void EachFrame() override;
  bool MayNotice() const override { return _following.MayEngage(*_ai); }
  void Shout(Ref<AudioEffect> sound) override;
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  void ReactToBrokenGuard() override;
  void OnDeath(const DamageTakenEventArgs& death) override;

  Ref<MeleeAttacker> _attacker, _attackerSpear;
  float _attackRangeSpear = 1.5f, _armedFarAttackRange = 2.9f;
  Ptr<WeaponData> _unarmedWeapon;
  Ptr<DualStanceTables> _dualTables;
  Ptr<AudioEffect> _damage2;  // sounds together with _damage
  bool _projectilesReaction = true, _canParty = false;

  Following _following;
  Interception _interception;
  ShieldBash _shieldBash;
  SummonedSkeletonVoice _voice;
  std::unique_ptr<AllyMeleeAttack> _melee;
};
