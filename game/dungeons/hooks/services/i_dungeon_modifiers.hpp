// The boons and banes of a dungeon's floors.
#pragma once
#include <vector>

#include "engine/core/core.hpp"
#include "game/dungeons/logic/plan/floor_modifiers.hpp"

class DungeonLevelStageSettings;
class DungeonSettings;

class IDungeonModifiers {
 public:
  virtual ~IDungeonModifiers() = default;

  // Which modifiers a floor has in this cycle: none before the dungeon was prepared, since they depend on its plan.
  virtual Task<> PrepareAsync(Ref<DungeonSettings> dungeon) = 0;
  virtual const std::vector<PickedModifier>& ForFloor(Ref<DungeonSettings> dungeon, int floor) = 0;

  virtual Task<> BeginStageAsync(Ref<DungeonLevelStageSettings> stage) = 0;  // before its blocks are there
  virtual const std::vector<PickedModifier>& Active() const = 0;             // in this run; none between runs
};
