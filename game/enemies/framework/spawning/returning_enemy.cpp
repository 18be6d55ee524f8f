/*
 * Runs one endless routine per component that spawns an enemy, initializes it, waits for its end
 * and then pauses.
 */
#include "game/enemies/framework/spawning/returning_enemy.hpp"

#include "game/combat/health/health.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"

REGISTER_TYPE(ReturningEnemy);

void ReturningEnemy::Describe(Fields& f) {
  f("template", _template, Fill::Required);
  f("overrides", _overrides);
  f("secondsAway", _secondsAway);
}

Task<> ReturningEnemy::KeepSpawning() {
  SpawnOverrides overrides;
  // Of two entries with the same name, the later one wins.
  for (const SpawnOverride& one : _overrides) overrides.Set(one);
  while (true) {
    const Ref<SceneObject> enemy =
        co_await Assets::Spawn(_template.Key(), Place::At(Tf().Position(), Tf().Rotation(), &Tf()));
    co_await AsyncObjectSpawner::InitializeSpawned(enemy, overrides, true, {this, [] { return true; }});
    const Ref<Health> health = enemy ? enemy->Find<Health>() : nullptr;
    // A failed spawn or an enemy without Health ends this wait too, so the next try follows after
    // _secondsAway.
    co_await Wait::Until(this, [health] { return !health || !health->IsAlive(); });
    co_await Wait::Seconds(_secondsAway, this);
  }
}
