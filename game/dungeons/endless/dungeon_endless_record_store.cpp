/*
 * Reads and writes the deepest stage right in the hero's save. Each access asks the progress
 * source anew, so no pointer into a save is kept between calls. While there is no progress,
 * reading gives 0 and writing does nothing.
 */
#include "game/dungeons/endless/dungeon_endless_record_store.hpp"

#include "game/dungeons/logic/week/dungeon_save_keys.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

Ref<Progress> DungeonEndlessRecordStore::CurrentProgress() {
  return Facade::Storage ? &Facade::Storage->CurrentCharacterStorage().Progress : nullptr;
}

DungeonEndlessCache* DungeonEndlessRecordStore::Stored() const {
  const Ref<Progress> progress = _progress();
  if (!progress) return nullptr;
  return DungeonSaveKeys::UsesLegacyEndlessRecord(_dungeon) ? &progress->DungeonEndless
                                                            : &progress->DungeonEndlessRecords[_dungeon];
}

int DungeonEndlessRecordStore::DeepestStage() const {
  const DungeonEndlessCache* stored = Stored();
  return stored ? stored->DeepestStage.Value() : 0;
}

void DungeonEndlessRecordStore::SetDeepestStage(int stage) {
  if (DungeonEndlessCache* stored = Stored()) stored->DeepestStage = stage;
}
