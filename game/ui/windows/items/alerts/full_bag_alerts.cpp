/*
 * Decides from the current hero's bag which of two badges shows, so that at most one is up at a
 * time. Both follow the bag's capacity, ascension level, seen level and equipment; the second also
 * follows a flag in the shared storage.
 */
#include "game/ui/windows/items/alerts/full_bag_alerts.hpp"

#include "engine/data/types.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/progression/ascension/capacity_ascension.hpp"

REGISTER_TYPE(UIInventoryAscensionAlert);
REGISTER_TYPE(UIInventoryFullAlert);

static Inventory& Bag() { return Facade::Storage->CurrentCharacterStorage().Inventory; }

void FullBagAlert::Subscribe() {
  Watch(Bag().Capacity.ValueChanged);
  Watch(Bag().AscensionLevel.ValueChanged);
  Watch(Bag().AscensionAlertSeenLevel.ValueChanged);
  Watch(Bag().Equipment.PropertyAdded);
  Watch(Bag().Equipment.PropertyRemoved);
}

bool UIInventoryAscensionAlert::IsAscensionShown() {
  const int level = Bag().AscensionLevel;
  // Seen at level 2, the badge stays away until the level is 3, and returns then if the bag is
  // full and 3 is still below the maximum.
  return Bag().IsFull() && level < Window_InventoryAscension::MaxLevel && Bag().AscensionAlertSeenLevel != level;
}

void UIInventoryAscensionAlert::MarkSeen() {
  // Without this check, a call before the bag is full would store the current level and suppress a
  // badge that the player has never been shown.
  if (IsAscensionShown()) Bag().AscensionAlertSeenLevel = Bag().AscensionLevel.Value();
}

bool UIInventoryFullAlert::IsShown() {
  return Bag().IsFull() && !UIInventoryAscensionAlert::IsAscensionShown() && !HintShown();
}

ObservableProperty<bool>& UIInventoryFullAlert::HintShown() {
  return Facade::Storage->SharedStorage->Progress.DismantleHintShown;
}

void UIInventoryFullAlert::Subscribe() {
  FullBagAlert::Subscribe();
  Watch(HintShown().ValueChanged);
}
