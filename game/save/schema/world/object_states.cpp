#include "game/save/schema/world/object_states.hpp"

void DailyObjectStates::ResetIfExpired(DateTime now) {
  if (now.Date() <= LastUpdatedAt->Date()) return;
  ClearItems();
  LastUpdatedAt = now;
}
