/*
 * Turns eggs into spiders. The first change of any trigger makes the controller start one task for
 * each egg, with a random delay of its own. The egg then disables its obstacle, waits for the
 * ground to settle, hands the spawning to a static task and kills itself. That task gets all it
 * needs as arguments, because the egg may be gone before the first spider appears.
 */
#include "game/enemies/monsters/crawlers/spider_eggs.hpp"

#include "engine/assets/template.hpp"
#include "engine/core/wait.hpp"
#include "engine/data/types.hpp"
#include "engine/navigation/nav_piece.hpp"
#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"
#include "game/combat/health/health.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"

REGISTER_TYPE(SpiderEggSpawner);
REGISTER_TYPE(SpiderEggsSpawnerController);

void SpiderEggSpawner::Describe(Fields& f) {
  f("health", _health, Fill::Self);
  f("obstacle", _obstacle);
  f("spiderTemplate", _spiderTemplate, Fill::Required);
  f("spawnCount", _spawnCount);
  f("navMeshSettleDelay", _navMeshSettleDelay);
}

void SpiderEggSpawner::OnCreated() {
  if (!_obstacle) _obstacle = Find<NavObstacle>();
}

Task<> SpiderEggSpawner::Hatch() {
  if (!_health->IsAlive()) co_return;
  const int count = _spawnCount.GetRandomInt();
  const Vec3 position = Tf().Position();
  const Ref<Transform> parent = Tf().Parent();
  const Ref<Scene> scene = Object().InScene();
  if (_obstacle) _obstacle->SetEnabled(false);

  co_await Wait::Seconds(_navMeshSettleDelay, this);
  // The egg may have been broken during the wait, and then nothing hatches.
  if (!_health->IsAlive()) co_return;
  // SpawnSpiders waits for the same delay again, so by default the first spider comes 0.25 + 0.25
  // = 0.5 seconds after hatching began.
  SpawnSpiders(_spiderTemplate, count, position, parent, scene, _navMeshSettleDelay).Detach();
  _health->Kill();  // last, since it may destroy the egg
}

Task<> SpiderEggSpawner::SpawnSpiders(Ptr<Template> spider, int count, Vec3 position, Ref<Transform> parent,
                                      Ref<Scene> scene, float delay) {
  const Place place = Place::At(position, {}, parent.Get());
  co_await Wait::Seconds(delay);
  // Scene and parent are checked before each spider, since either may vanish during the frame
  // between two of them.
  for (int i = 0; i < count && scene && !place.ParentHasGone(); ++i) {
    Clone(spider->Root(), place, [&](SceneObject& hatched) {
      if (!place.HasParent) hatched.MoveTo(*scene);
    });
    co_await Wait::NextFrame();
  }
}

void SpiderEggsSpawnerController::Describe(Fields& f) {
  f("eggs", _eggs, Fill::Child);
  f("triggers", _triggers, Fill::Child);
  f("spawnRate", _spawnRate);
}

void SpiderEggsSpawnerController::OnCreated() {
  // The new value of the activator is ignored: any change sets off the eggs, and _triggered makes
  // later ones do nothing.
  for (auto trigger : _triggers) trigger->Activator.StateChanged.Add(this, [this](bool) { Spawn(); });
}

void SpiderEggsSpawnerController::Spawn() {
  if (std::exchange(_triggered, true)) return;
  for (auto egg : _eggs) SpawnEgg(egg).Detach();
}

Task<> SpiderEggsSpawnerController::SpawnEgg(Ref<SpiderEggSpawner> egg) {
  co_await Wait::Seconds(_spawnRate.GetRandom(), this);
  // The egg may have been destroyed while its delay ran.
  if (egg) egg->Spawn();
}
