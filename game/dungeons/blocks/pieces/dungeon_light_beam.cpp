/*
 * Shows the beam only if the placed block has a stage with FakeBeams set; without a block or stage
 * it is off.
 */
#include "game/dungeons/blocks/pieces/dungeon_light_beam.hpp"

#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"

REGISTER_TYPE(DungeonLightBeam);

void DungeonLightBeam::Initialize(const PlacedDungeonBlock& placed) {
  const auto stage = placed.Block ? placed.Block->DungeonLevelStage : nullptr;
  Object().SetActive(stage && stage->FakeBeams);
}
