// The zombie: slow, and hits don't stop it in mid-blow. Some are poisoned, and burst soon after they fall.
#pragma once
#include <optional>
#include <vector>

#include "game/enemies/controller/enemy_controller.hpp"
#include "game/enemies/framework/blockable_attacker.hpp"
#include "game/player/hero/attacker_marks.hpp"

class BloodSplashProvider;
class IWeaponElementalDamage;
class MeleeAttacker;
class Mesh;
class SkinnedRenderer;

class ZombieAi : public EnemyController,
                 public IBlockableAttacker,
                 public ISpawnedInitializer,
                 public INarrowlyEscaped {
 public:
  bool IsPoisoned() const { return _isPoisoned; }
  std::span<const DamagePair> PoisonDamage() const { return _poisonDamage; }

  void SetUpStates(StateMachine& stateMachine) override;
  float AttackReach() const override { return std::max(_attackRange, _unarmedAttackRange); }
  void Blocked(DamageValidationEventArgs&) override { Stagger(); }
  void Initialize(const SpawnOverrides& overrides) override;  // poison overrides only work before its first frame
  std::string_view EscapeAchievementId() const override { return "achievement-zombie-survived"; }

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 protected:
  virtual void SetupPoisonedZombieIfNeeded();

 private:
  class State_Battle;
  class State_Attack;

  void ReactToHit(const DamageTakenEventArgs& hit) override;
  void Stagger();
  void TauntIfSummoned();
  Task<> BurstIntoPoison();

  Ref<MeleeAttacker> _unarmedAttacker, _meleeAttacker;
  float _unarmedAttackRange = 1;

  float _poisonedZombieProbability = 0.1f;
  Ptr<Mesh> _poisonedZombieMesh;
  Ref<SkinnedRenderer> _skin;
  Ref<Projectile> _poisonProjectile;
  Ref<Transform> _poisonOrigin;
  std::vector<DamagePair> _poisonDamage;
  Ref<BloodSplashProvider> _bloodSplashProvider;
  Ptr<Template> _poisonedBlood;

  std::optional<bool> _overridePoisonedZombie;
  bool _isPoisoned = false;
  std::vector<Ref<IWeaponElementalDamage>> _poisonDamages;
};
