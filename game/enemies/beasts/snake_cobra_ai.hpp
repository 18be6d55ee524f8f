// The cobra: spits as it comes, and bites once it is there. Dead, it still bursts into poison.
#pragma once
#include "game/enemies/beasts/venom.hpp"
#include "game/enemies/controller/enemy_controller.hpp"
#include "game/enemies/controller/tools/strikes.hpp"
#include "game/enemies/framework/beast.hpp"
#include "game/enemies/framework/blockable_attacker.hpp"

class SnakeCobraAI : public EnemyController, public IBlockableAttacker, public IBeastKind {
 public:
  void SetUpStates(StateMachine& stateMachine) override;
  float AttackReach() const override;
  Ptr<AudioEffect> AlertSound() const override { return _alert; }
  void Blocked(DamageValidationEventArgs&) override;

  Projectile& ShootProjectile();  // at its target or, without one, straight ahead

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  class State_Alert;
  class State_Chase;
  class State_Battle;
  class State_Attack;
  class State_Spit;

  void Steer(Vec3 direction) override;
  bool ReactsTo(const DamageTakenEventArgs& hit) override { return IsFirstHurt(hit); }
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  void OnDeath(const DamageTakenEventArgs& death) override;
  Task<> BurstIntoPoison();

  Attackers _meleeAttackers;
  RangedFloat _meleeAttackCooldown{0, 7};
  float _strafeRotationSpeed = 100, _strafeRotationSpeedChase = 100;  // degrees a second
  float _idleWalkRange = 10;
  Ptr<AudioEffect> _taunt;
  Ptr<AchievementIdData> _poisonedKillAchievement;  // for a hero who kills it while he is poisoned

  bool _canDoRangedAttack = true, _poisonOnDeath = true;
  RangedFloat _spitAttackRange{4, 6}, _spitProjectileShootForce{10, 20};
  Ref<Transform> _spitProjectilePosition;
  Ref<Projectile> _spitProjectile;
  float _spitProjectileGravity = 1;
  std::vector<DamagePair> _spitDamage;
  Venom _venom;
};
