/*
 * Shows an item's own main stat as its single line, or a shared text if none is set.
 */
#include "game/items/definitions/generic_item.hpp"

REGISTER_TYPE(GenericItem);
REGISTER_TYPE(SickleTool);

StatLines GenericItem::GetLocalizedStats(IInventoryItem&) const {
  return {_mainStat.IsSet() ? _mainStat : MasterText("empty")};
}

void GenericItem::Describe(Fields& f) {
  ItemData::Describe(f);
  f("mainStat", _mainStat);
}
