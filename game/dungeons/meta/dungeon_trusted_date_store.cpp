/*
 * Keeps the day as its integer key in the storage that the heroes share, with 0 for none.
 */
#include "game/dungeons/meta/dungeon_trusted_date_store.hpp"

#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

static ObservableProperty<int>& TrustedDateKey() { return Facade::Storage->SharedStorage->Progress.DungeonTrustedDate; }

std::optional<DungeonDate> DungeonTrustedDateStore::Date() {
  // Before the storage exists there is no date. SetDate and Clear don't check this, so they need
  // it to be there.
  return Facade::Storage ? DungeonDate::TryFromKey(TrustedDateKey()) : std::nullopt;
}

void DungeonTrustedDateStore::SetDate(DungeonDate day) { TrustedDateKey() = day.Key(); }
void DungeonTrustedDateStore::Clear() { TrustedDateKey() = 0; }
