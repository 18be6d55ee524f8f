/*
 * Follows what a set of spawners makes through the Health of each object, and raises Cleared when
 * no spawn is open and nothing tracked is alive. Spawned brings in new objects, and a death or an
 * object that can't be tracked leads to a count.
 */
#include "game/enemies/framework/spawning/encounter_watch.hpp"

#include "game/combat/health/health.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"

static constexpr int FramesForSpawnersToBegin = 3;

Task<> EncounterWatch::Begin(std::vector<Ref<AsyncObjectSpawner>> spawners) {
  for (int i = 0; i < FramesForSpawnersToBegin; ++i) co_await Wait::NextFrame(this);
  Watch(std::move(spawners));
  Count();
}

void EncounterWatch::Watch(std::vector<Ref<AsyncObjectSpawner>> spawners) {
  _spawners = std::move(spawners);
  for (auto spawner : _spawners) {
    if (!spawner) continue;
    spawner->Spawned.Add(this, &EncounterWatch::OnSpawned);
    if (spawner->IsCompleted && spawner->SpawnedInstance) Track(*spawner->SpawnedInstance);  // it has spawned already
  }
}

void EncounterWatch::OnSpawned(SceneObject& spawned) {
  const bool isAlive = Track(spawned);
  if (!isAlive) Count();  // otherwise its death brings the next count
}

bool EncounterWatch::Track(SceneObject& spawned) {
  auto health = spawned.Find<Health>();
  // An object without Health is treated like a dead one: it isn't kept, so it can't hold up
  // IsCleared, and OnSpawned counts at once.
  if (!health || health->Value() < 1) return false;
  _health.push_back(health);
  health->Death.Add(this, [this](const DamageTakenEventArgs&) { Count(); });
  return true;
}

bool EncounterWatch::IsCleared() const {
  const bool anyToCome = std::ranges::any_of(_spawners, [](auto spawner) { return spawner && !spawner->IsCompleted; });
  // A Health that is gone counts as dead, so an enemy removed without dying doesn't block the
  // encounter.
  const bool anyAlive = std::ranges::any_of(_health, [](auto health) { return health && health->Value() >= 1; });
  return !anyToCome && !anyAlive;
}

void EncounterWatch::Count() {
  Counted.Raise();
  if (IsCleared()) Cleared.Raise();
}
