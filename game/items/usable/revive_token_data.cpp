/*
 * Counts and removes revive tokens in the inventory of whichever hero is current at the time of
 * the call, keeping no count of its own.
 */
#include "game/items/usable/revive_token_data.hpp"

#include "game/items/inventory/inventory_extensions.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(ReviveTokenData);

int ReviveTokenData::AvailableCount() const {
  return InventoryExtensions::GetItemsCount(Facade::Storage->CurrentCharacterStorage().Inventory, *this);
}

void ReviveTokenData::ConsumeCount() {
  // Takes one token without looking at AvailableCount first.
  InventoryExtensions::RemoveItems(Facade::Storage->CurrentCharacterStorage().Inventory, *this, 1);
}

StatLines ReviveTokenData::GetSources() const { return {MasterText("Chests"), MasterText("Dungeons")}; }

void ReviveTokenData::Describe(Fields& f) {
  StackableItem::Describe(f);
  f("tokensSortingOrder", _tokensSortingOrder);
}
