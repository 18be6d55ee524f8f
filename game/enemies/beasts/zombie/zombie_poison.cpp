#include "engine/core/random.hpp"
#include "engine/render/mesh.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"
#include "game/combat/feedback/blood_splash_provider.hpp"
#include "game/combat/projectiles/extensions/proj_ex_explosive.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"
#include "game/enemies/beasts/venom.hpp"
#include "game/enemies/beasts/zombie/zombie_ai.hpp"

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
  Envenom(burst, *_ai, {.OnHit = _poisonDamages, .InPatches = _poisonDamages});
  burst.Shoot(Vec3::Zero);
  burst.Find<ProjEx_Explosive>()->Explode();
}
