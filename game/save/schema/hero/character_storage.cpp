#include "game/save/schema/hero/character_storage.hpp"

// Older saves have the explored positions in metres. They are converted to cells.
void CharacterStorage::Upgrade() {
  Map& map = Progress.Map;
  auto& isDone = CharacterMigrateCache.MapV2ToV3Cache;
  if (isDone || map.FogOfWarV2.AllPositions().IsEmpty()) return;
  isDone = true;
  for (auto [x, z] : map.FogOfWarV2.AllPositions().Cells())
    map.FogOfWarV3.AddCellPosition(FogOfWarV3::WorldToCellPosition({float(x), 0, float(z)}));
  map.FogOfWarV3.SaveImmediately();
  map.FogOfWarV2.RestoreToDefaultValues();
}
