#include "game/items/usable/money_bag.hpp"

REGISTER_TYPE(MoneyBag);

void MoneyBag::ConsumeInternal(int countToUse) {
  Unpack({CurrencyAmount{CurrencyType::Gold, _goldAmount * countToUse}});
}

StatLines MoneyBag::GetLocalizedStats(IInventoryItem& item) const {
  StatLines lines = StackableItem::GetLocalizedStats(item);
  lines.push_back(MasterText("GoldBag purpose", _goldAmount));
  return lines;
}

StatLines MoneyBag::GetSources() const { return {MasterText("Chests"), MasterText("Merchants")}; }

void MoneyBag::Describe(Fields& f) {
  ConsumableItem::Describe(f);
  f("goldAmount", _goldAmount);
}
