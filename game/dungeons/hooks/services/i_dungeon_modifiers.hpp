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

  // `ForFloor` returns the modifiers of a floor in this cycle. It is empty until `PrepareAsync` is done, since they
  // depend on the dungeon's plan.
  virtual Task<> PrepareAsync(Ref<DungeonSettings> dungeon) = 0;
  virtual const std::vector<PickedModifier>& ForFloor(Ref<DungeonSettings> dungeon, int floor) = 0;

  virtual Task<> BeginStageAsync(Ref<DungeonLevelStageSettings> stage) = 0;  // before the stage's blocks are created
  virtual const std::vector<PickedModifier>& Active() const = 0;             // from BeginStageAsync until the run ends
};
