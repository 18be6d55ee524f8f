// A purse that is emptied into the hero's wallet.
#pragma once
#include "game/items/drops/bonus_drops.hpp"
#include "game/items/usable/consumable_item.hpp"

// Describes a stackable purse by the one number it carries, the gold in a single bag. That number
// is what a used bag pays, what the stats show and what the bag sells for, so changing it changes
// all three.
class MoneyBag : public ConsumableItem {
 public:
  // A chest gives a bag with a chance of 0.05, one roll in twenty.
  static float GetDropChance(AdditionalDropType dropType) { return BonusDrops::Chances{.Chest = 0.05f}.From(dropType); }
  // Without `playerLevel` the hero's level is used.
  static std::vector<Ptr<MoneyBag>> GetAvailableItemsToDrop(std::optional<int> playerLevel);
  static Ptr<MoneyBag> Drop(std::optional<int> playerLevel, RandomStream* rnd);
  static Ptr<MoneyBag> TryDrop(AdditionalDropType dropType, std::optional<int> playerLevel, RandomStream* rnd);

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
