/*
 * Empties the store of opened chests whenever the plan's date differs from the stored day, whether
 * it is later or earlier.
 */
#include "game/dungeons/logic/week/daily_chests.hpp"

#include <stdexcept>

DailyChestLedger::DailyChestLedger(std::shared_ptr<IDailyChestStore> store) : _store(std::move(store)) {
  if (!_store) throw std::invalid_argument("store");
}

bool DailyChestLedger::EnsureDay(DungeonDate generationDate) {
  std::optional<DungeonDate> old = _store->Day();
  if (old == generationDate) return false;
  _store->ClearOpened();
  _store->SetDay(generationDate);
  // Without a stored day the chests are cleared all the same, but no older plan was replaced.
  return old.has_value();
}
