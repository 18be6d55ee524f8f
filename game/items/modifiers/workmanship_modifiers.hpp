// Modifiers of a piece's edge, weight and durability. Their ranges are factors; 1 changes nothing.
#pragma once
#include "game/items/modifiers/rolled_stats.hpp"
#include "game/items/views/i_inventory_item.hpp"

// A modifier that a piece can get when it is forged.
class ICraftingBaseModifier {
 public:
  using Factor = FunctionRef<float()>;  // returns where in its range a value lies, 0 to 1; called once for each value

  virtual ~ICraftingBaseModifier() = default;
  virtual void SetupCraftingGrade(IInventoryItem& inventoryItem, Factor randomizedLerpFactorProvider) const = 0;
};

template <size_t N> class Workmanship : public RolledStats<N, BMod>, public ICraftingBaseModifier {
 public:
  void SetupCraftingGrade(IInventoryItem& item, Factor factor) const override {
    for (const RolledStat& stat : this->_stats) {
      const float value = stat.Range.Lerp(Clamp01(factor()));
      if (const auto modifiers = item.Modifiers()) (*modifiers)[this->Guid()][stat.Key] = value;
    }
  }

 protected:
  using RolledStats<N, BMod>::RolledStats;
};

struct Mod_Sharpness : Workmanship<2> {
  Mod_Sharpness();
};

// A heavier piece costs more stamina, and hits a little harder.
class Mod_Weight : public Workmanship<1> {
 public:
  Mod_Weight();

 protected:
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem&, Modifier&) const override { return {}; }
};

struct Mod_Durability : Workmanship<1> {
  Mod_Durability();
};
