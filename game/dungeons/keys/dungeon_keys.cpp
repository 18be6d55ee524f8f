/*
 * Answers the locks from the run's record of doors, combined with the current key counts.
 */
#include "game/dungeons/keys/dungeon_keys.hpp"

bool DungeonKeys::NeedsKey(std::string_view doorId, int order) { return _doors->NeedsKey(doorId, order, Required()); }

KeyDoorAnswer DungeonKeys::TryPass(std::string_view doorId, int order) {
  const KeyDoorAnswer answer = _doors->TryPass(doorId, order, Required(), Found());
  // Spending a key empties no spot, so Take raises nothing and the listeners are told here.
  if (answer == KeyDoorAnswer::SpendKey) Changed.RaiseGuarded();
  return answer;
}

bool DungeonKeys::IsOpened(std::string_view doorId) { return _doors->IsOpened(doorId); }

void DungeonKeys::MarkOpened(std::string_view doorId) {
  if (CurrentStage::Plan()) _doors->MarkOpened(doorId);
}
