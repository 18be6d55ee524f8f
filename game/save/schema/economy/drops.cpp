#include "game/save/schema/economy/drops.hpp"

bool DropSetState::IsTaken(const Guid& itemGuid) const {
  for (auto& place : Items())
    if (place.State == itemGuid) return true;
  return false;
}

bool DropSetState::HasTaken(std::string_view placeKey) const {
  auto* place = TryGetItem(placeKey);
  return place && !place->State->IsEmpty();
}
