// Potions that give back points which the hero has spent.
#pragma once
#include "game/items/usable/consumable_item.hpp"

class RespecPotionBase : public ConsumableItem {
 public:
  StatLines GetSources() const override;

 protected:
  StatLines Explained(IInventoryItem& item, LocString purpose, LocString hint) const;
  static Task<> PlayDrinking();
};

// Each potion takes one point out of every attribute that has any.
class RespecPotion : public RespecPotionBase {
 public:
  bool AllowMultiUse() const override { return true; }
  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  std::optional<int> FixedSellPrice() const override { return 1200; }

 protected:
  void ConsumeInternal(int countToUse) override;
};

// Unlearns all masteries at once.
class MasteryRespecPotion : public RespecPotionBase {
 public:
  bool AllowMultiUse() const override { return false; }
  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  std::optional<int> FixedSellPrice() const override { return 20200; }

 protected:
  void ConsumeInternal(int countToUse) override;
};
