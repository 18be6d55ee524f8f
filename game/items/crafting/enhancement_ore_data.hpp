// Ore, whose only use is to enhance equipment.
#pragma once
#include <span>

#include "game/items/definitions/stackable_item.hpp"

class EnhancementOreData : public StackableItem {
 public:
  int Experience() const { return _experience; }  // of one unit

  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  StatLines GetSources() const override;
  std::optional<int> FixedEnhanceExperience() const override { return _experience; }
  void Describe(Fields& f) override;

 private:
  int _experience = 0;
};

// How much experience a piece can take in from some materials. Ore is used last, so that it is left over first.
struct EnhanceExperienceSplit {
  int TotalExp = 0;
  int ClampedExp = 0;    // the part of TotalExp that the piece can take in
  int OreExcessExp = 0;  // of the ore that is left over

  static EnhanceExperienceSplit Calculate(std::span<const Ptr<IInventoryItem>> materials, int maxAllowedAddExp);
  friend bool operator==(const EnhanceExperienceSplit&, const EnhanceExperienceSplit&) = default;
};
