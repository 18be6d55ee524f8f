/*
 * Decides by the errand mark whether an item curses: a promised one does, one for an order only
 * once that order is gone.
 */
#include "game/items/inventory/errand_mark.hpp"

#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

bool CursesWearer(const IInventoryItem& item) {
  const auto errand = item.TryGetTag(InventoryItemTags::QuestGuid);
  if (!errand) return false;
  auto& orders = Facade::Storage->CurrentCharacterStorage().Progress.MerchantOrdersQuests();
  return IsPromised(item) || !orders.TryGetItem(errand->Value());
}
