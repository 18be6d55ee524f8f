#include "game/quests/fields/until_beaten.hpp"

#include "game/combat/health/health.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"

Task<> UntilBeaten(Ref<AsyncObjectSpawner> spawner) {
  spawner->Object().SetActive(true);
  const Ref<SceneObject> spawned = co_await spawner->WhenCompleted();
  const Ref<Health> health = spawned ? spawned->Find<Health>() : nullptr;
  co_await Wait::Until(spawner, [health] { return !health || health->Value() < 1; });
}
