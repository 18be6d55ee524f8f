#include "engine/core/random.hpp"
#include "engine/render/mesh.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"
#include "game/combat/feedback/blood_splash_provider.hpp"
#include "game/combat/projectiles/extensions/proj_ex_explosive.hpp"
#include "game/combat/projectiles/particles_collision_spawner.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"
#include "game/combat/weapons/ranged/ranged_weapon.hpp"
#include "game/enemies/beasts/zombie/zombie_ai.hpp"
#include "game/quests/scripts/damage_trigger.hpp"

namespace {
constexpr double BurstDelaySeconds = 1;
constexpr float BurstHeightMetres = 0.2f;
}  // namespace

void ZombieAi::SetupPoisonedZombieIfNeeded() {
  _isPoisoned = _overridePoisonedZombie ? *_overridePoisonedZombie : Random::Value() <= _poisonedZombieProbability;
  if (!_isPoisoned) return;
  _bloodSplashProvider->BloodSplashPrefab = _poisonedBlood;
  _poisonDamages = ElementalDamages::Add(Object().InScene()->Create("poisonDamages", &Tf()), _poisonDamage);
  _health->Death.Add(this, [this](const DamageTakenEventArgs&) { return BurstIntoPoison(); });
  _skin->SetShape(_poisonedZombieMesh);
}

Task<> ZombieAi::BurstIntoPoison() {
  co_await Wait::Seconds(BurstDelaySeconds, this);
  const Vec3 origin = _poisonOrigin->Position() + Vec3::Up * BurstHeightMetres;
  Projectile& burst = Clone(*_poisonProjectile, Place::At(origin, Quat::FromTo(Vec3::Forward, Vec3::Up)));
  RangedWeapon::InitializeProjectile(burst, nullptr, &Object(), nullptr, nullptr, _ai->Faction() == Faction::Humans);
  burst.Hit.Add(this, [this](const HitInfo& hit) {
    for (auto poison : _poisonDamages)
      if (poison && hit.Collider) poison->ApplyEffectTo(hit.Collider->Object(), nullptr);
  });
  PoisonCloudsOf(burst.Object());

  ProjEx_Explosive& explosive = *burst.Find<ProjEx_Explosive>();
  explosive.VfxSpawned.Add(this, &ZombieAi::PoisonCloudsOf);
  burst.Shoot(Vec3::Zero);
  explosive.Explode();
}

void ZombieAi::PoisonCloudsOf(SceneObject& effect) {
  const Ref<ParticlesCollisionSpawner> drops = effect.FindBelow<ParticlesCollisionSpawner>();
  if (!drops) return;
  drops->SpawnedInstance.Add(this, [this](SceneObject& cloud) {
    cloud.FindBelow<DamageTrigger>()->Initialize(_ai->Faction().EnemyControllerLayersMask(), _poisonDamages);
  });
}
