/*
 * Remembers which doors were unlocked or marked as opened and counts the keys spent, so that
 * passing the same door again costs nothing until Clear is called.
 */
#include "game/dungeons/logic/plan/key_doors.hpp"

bool KeyDoors::NeedsKey(std::string_view doorId, int order, int required) const {
  return IsLocked(order, required) && !_unlocked.contains(doorId) && !IsOpened(doorId);
}

KeyDoorAnswer KeyDoors::TryPass(std::string_view doorId, int order, int required, int found) {
  if (!NeedsKey(doorId, order, required)) return KeyDoorAnswer::Open;
  if (Held(found) < 1) return KeyDoorAnswer::NeedKey;
  ++_used;
  _unlocked.emplace(doorId);
  return KeyDoorAnswer::SpendKey;
}

bool KeyDoors::MarkOpened(std::string_view doorId) { return _opened.emplace(doorId).second; }
