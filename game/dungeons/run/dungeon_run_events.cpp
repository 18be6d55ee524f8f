#include "game/dungeons/run/dungeon_run_events.hpp"

#include <unordered_map>

#include "engine/core/start_up.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/run/per_run_store.hpp"
#include "game/dungeons/traps/dungeon_trap_marker.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"

namespace {
DungeonRunEventBus runEventBus;
DungeonRunLayout runLayout;
PerRunStore<std::set<Guid>> heldSlots;
PerRunStore<std::unordered_map<Ref<SceneObject>, Guid>> spawnedFrom;

void ResetRunEvents() {
  runEventBus = {};
  runEventBus.ExceptionHandler = [](const std::exception& error) { Log::Exception(error); };
  runLayout.Clear();
}
START_UP(ResetStatics, &ResetRunEvents);

void ListenToRuns() {
  DungeonHooks::RunStarted.Add([](DungeonLevelStageSettings& stage) { runLayout.Capture(&stage); });
  DungeonHooks::RunEnded.Add([](Ref<DungeonLevelStageSettings>, RunEndReason) { runLayout.Clear(); });
  DungeonHooks::EnemySpawned.Add(
      [](AsyncObjectSpawner& spawner, SceneObject& enemy) { (*spawnedFrom)[&enemy] = spawner.Guid; });
}
START_UP(BeforeFirstScene, &ListenToRuns);
}  // namespace

namespace DungeonRunEvents {
DungeonRunEventBus& Bus() { return runEventBus; }
const DungeonRunLayout& Layout() { return runLayout; }
const std::set<Guid>& HeldSlots() { return *heldSlots; }

void HoldSlot(const Guid& slot) {
  if (slot) heldSlots->insert(slot);
}

Guid SlotOf(Ref<SceneObject> enemy) {
  const auto found = spawnedFrom->find(enemy);
  return found == spawnedFrom->end() ? Guid() : found->second;
}
void ForgetEnemy(Ref<SceneObject> enemy) { spawnedFrom->erase(enemy); }

void PickupCollected(const Guid& pickup, std::string_view kind) {
  if (DungeonHooks::IsRunActive())
    runEventBus.Raise(::PickupCollected{.Time = Time::Now(), .PickupGuid = pickup, .Kind = std::string(kind)});
}

void SlotResolved(const Guid& slot, SlotResolveReason reason) {
  if (slot && DungeonHooks::IsRunActive())
    runEventBus.Raise(::SlotResolved{.Time = Time::Now(), .SlotGuid = slot, .Reason = reason});
}

void TrapTriggered(const DungeonTrapMarker& marker, bool byPlayer) {
  if (!DungeonHooks::IsRunActive()) return;
  const auto block = runLayout.FindBlockAt(marker.Tf().Position());
  runEventBus.Raise(::TrapTriggered{.Time = Time::Now(),
                                    .TrapGuid = marker.Guid(),
                                    .BlockGuid = block ? block->Guid : Guid(),
                                    .Kind = marker.Kind(),
                                    .ByPlayer = byPlayer,
                                    .IsEndChallenge = marker.IsEndChallenge()});
}

void DestructibleBroken(const Guid& destructible, const Guid& block, DestructibleKind kind) {
  if (DungeonHooks::IsRunActive())
    runEventBus.Raise(
        ::DestructibleBroken{.Time = Time::Now(), .DestructibleGuid = destructible, .BlockGuid = block, .Kind = kind});
}
}  // namespace DungeonRunEvents
