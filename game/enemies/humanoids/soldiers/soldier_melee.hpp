// The soldier of either side who fights at arm's length: a guard at his post, or an escort whose post is his leader.
#pragma once
#include <memory>

#include "game/enemies/framework/blockable_attacker.hpp"
#include "game/enemies/humanoids/ally_melee_attack.hpp"
#include "game/enemies/humanoids/humanoid_controller.hpp"
#include "game/enemies/humanoids/shield_bash.hpp"

class Soldier_Melee : public HumanoidController, public IBlockableAttacker, public IDotCompatibleProvider<IStunable> {
 public:
  ADot& Stunable();
  ADot& Implementation(IStunable) override { return Stunable(); }

  void SetUpStates(StateMachine& stateMachine) override;
  void GoToInitialState(StateMachine& stateMachine) override;
  float AttackReach() const override { return std::max({_attackRange, _attackRangeSpear, _armedFarAttackRange}); }
  void Blocked(DamageValidationEventArgs& args) override;
  void Initialize(const SpawnOverrides& overrides) override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  class State_Idle;
  class State_RelaxedWalk;
  class State_Alert;
  class State_Chase;
  class State_Battle;
  class State_Attack;

  void EachFrame() override;
  bool MayNotice() const override { return !IsStunned(); }
  void Steer(Vec3 direction) override { SteerFeet(direction); }
  bool ReactsTo(const DamageTakenEventArgs& hit) override;
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  void ReactToBrokenGuard() override {}

  bool IsStunned() const;
  Ref<WeaponData> RightWeapon() const;
  Name Movement() const;
  void Strafe(Vec2 pace, float damping);  // `pace`: to his right, and forwards
  void LookTo(Vec3 position) { EaseTowards(Normalized(Flat(position - Tf().Position())), _strafeRotationSpeed); }

  void PlaceAt(Vec3 post);
  Task<> SallyOut(Ref<SceneObject> post);

  Ref<MeleeAttacker> _attacker;
  float _attackRangeSpear = 1.5f, _armedFarAttackRange = 2.9f;
  Ptr<WeaponData> _unarmedWeapon;
  Ptr<DualStanceTables> _dualTables;
  RangedFloat _shieldedAttackDelay{1, 7};
  float _shieldedBlockChance = 1;  // rolled whenever he enters State_Battle
  ShieldBash _shieldBash;

  bool _run = false;  // he runs to his post, instead of walking
  std::unique_ptr<AllyMeleeAttack> _melee;
};
