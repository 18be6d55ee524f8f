// Ore, which is good for nothing but to be fed into a piece of equipment.
#pragma once
#include <span>

#include "game/items/definitions/stackable_item.hpp"

class EnhancementOreData : public StackableItem {
 public:
  int Experience() const { return _experience; }  // of one

  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  StatLines GetSources() const override;
  std::optional<int> FixedEnhanceExperience() const override { return _experience; }
  void Describe(Fields& f) override;

 private:
  int _experience = 0;
};

// How much of some materials a piece can take in. The others fill the room first, so that what is left over is ore.
struct EnhanceExperienceSplit {
  int TotalExp = 0;
  int ClampedExp = 0;    // what fits
  int OreExcessExp = 0;  // ore that doesn't

  static EnhanceExperienceSplit Calculate(std::span<const Ptr<IInventoryItem>> materials, int maxAllowedAddExp);
  friend bool operator==(const EnhanceExperienceSplit&, const EnhanceExperienceSplit&) = default;
};
