#include "game/mechanics/follow_up/weapon_hit_fx.hpp"

#include "engine/core/start_up.hpp"
#include "game/mechanics/effects/effect_pool.hpp"

namespace {
constexpr double FallbackLifetime = 2;

struct Splashes {
  std::unique_ptr<EffectPool> Pool;
  double Lifetime = 0;
};
// Never freed: at exit, its destructor might need objects that are already destroyed.
auto& splashes = *new Table<Ref<Template>, Splashes>;
}  // namespace
START_UP(ResetStatics, [] { splashes.Clear(); });

Ref<SceneObject> WeaponHitFx::Spawn(const Ptr<Template>& effect, Vec3 point, Vec3 into) {
  if (!effect) return nullptr;
  auto& [pool, lifetime] = splashes[effect];
  if (!pool) {
    pool = std::make_unique<EffectPool>(effect);
    const float longest = EffectPool::LongestLifeOf(effect);
    lifetime = longest > 0 ? longest : FallbackLifetime;
  }
  pool->Tick();
  return pool->Play({point, Quat::Look(into)}, {.Lifetime = lifetime});
}
