// A purse that is emptied into the hero's wallet.
#pragma once
#include "game/items/usable/consumable_item.hpp"

class MoneyBag : public ConsumableItem {
 public:
  int GoldAmount() const { return _goldAmount; }

  bool AllowMultiUse() const override { return true; }
  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  StatLines GetSources() const override;
  std::optional<int> FixedSellPrice() const override { return _goldAmount; }
  void Describe(Fields& f) override;

 protected:
  void ConsumeInternal(int countToUse) override;

 private:
  int _goldAmount = 0;
};
