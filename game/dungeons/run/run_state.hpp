// The data behind DungeonRunEvents while a run lasts. Besides those functions, only run_chronicle.cpp uses it.
#pragma once
#include <set>
#include <unordered_map>

#include "game/dungeons/logic/map/map_blocks.hpp"
#include "game/dungeons/logic/run/run_event_bus.hpp"
#include "game/dungeons/run/dungeon_run_layout.hpp"
#include "game/dungeons/run/per_run_store.hpp"

struct SpawnedSlot {
  Guid Slot;  // the GUID of the enemy's spawner
  EnemyOrigin Origin = EnemyOrigin::Other;
};

struct RunState {
  DungeonRunEventBus Bus;
  DungeonRunLayout Layout;
  RunVisitedBlocks Entered;

  // The first rooms fill these before the run has started.
  PerRunStore<std::unordered_map<Ref<SceneObject>, SpawnedSlot>> Slots;
  PerRunStore<std::set<Guid>> HeldSlots, ResolvedSlots;

  static RunState& Now();
  void Begin();  // forgets the previous run
  void End();
};
