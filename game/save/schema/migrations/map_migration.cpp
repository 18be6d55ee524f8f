/*
 * Turns the older positions in metres into cells of 3 m, so that 5, 6 and 7 all end up in cell 2.
 */
#include "game/save/schema/migrations/map_migration.hpp"

void MigrateMapToV3(CharacterStorage& character) {
  auto& isDone = character.CharacterMigrateCache.MapV2ToV3Cache;
  if (isDone) return;
  isDone = true;
  Map& map = character.Progress.Map;
  for (auto [x, z] : map.FogOfWarV2.AllPositions().Cells())
    map.FogOfWarV3.AddCellPosition(FogOfWarV3::WorldToCellPosition({float(x), 0, float(z)}));
  // Puts the batch into the text now instead of after the delay, before the old positions are
  // dropped.
  map.FogOfWarV3.SaveImmediately();
  map.FogOfWarV2.RestoreToDefaultValues();
}
