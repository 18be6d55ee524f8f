/*
 * Compares the stage's floor with the first floor wanted and switches the object on or off.
 */
#include "game/dungeons/launcher/dungeon_floor_gate.hpp"

#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/logic/rooms/floor_gate.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"

REGISTER_TYPE(DungeonFloorGate);

void DungeonFloorGate::Initialize(const PlacedDungeonBlock& placed) {
  const Ref<DungeonLevelStageSettings> stage = placed.Block ? placed.Block->DungeonLevelStage : nullptr;
  // A block without a stage or level counts as floor 1 and as not endless.
  const int floor = stage && stage->Level ? stage->Level->Level : 1;
  Object().SetActive(FloorGate::IsOpen(_fromFloor, floor, stage && stage->IsEndless()));
}
