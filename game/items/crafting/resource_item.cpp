#include "game/items/crafting/resource_item.hpp"

REGISTER_TYPE(ResourceItem);

StatLines ResourceItem::GetLocalizedStats(IInventoryItem& item) const {
  StatLines lines = StackableItem::GetLocalizedStats(item);
  lines.push_back(MasterText("Resource purpose"));
  return lines;
}

StatLines ResourceItem::GetSources() const { return {MasterText("Dismantle Equipment"), MasterText("Mystery Shop")}; }
