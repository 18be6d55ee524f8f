/*
 * Shows the size of a stack as the first line of its stats, or 0 if the item has no count.
 */
#include "game/items/definitions/stackable_item.hpp"

#include "game/items/views/i_inventory_item.hpp"

REGISTER_TYPE(StackableItem);
REGISTER_TYPE(GenericStackableItem);

StatLines StackableItem::GetLocalizedStats(IInventoryItem& item) const {
  const auto count = item.Count();
  return {MasterText("stat-main", MasterText("Count"), NumberText(count ? count->Value() : 0, "n0"))};
}

StatLines StackableItem::CountAnd(IInventoryItem& item, const StatLines& more) const {
  // Named with its class, so that an override that calls CountAnd doesn't end up calling itself.
  StatLines lines = StackableItem::GetLocalizedStats(item);
  Append(lines, more);
  return lines;
}
