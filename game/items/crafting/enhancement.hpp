// Feeding other things to a piece of equipment, which gains their experience for one gold a point.
#pragma once
#include <span>
#include <vector>

#include "game/items/crafting/enhancement_ore_data.hpp"
#include "game/items/reward.hpp"

class StoreItemAsInventoryItem;

// One offer. It keeps the materials, and how many of each stack, as they were when it was priced.
class Enhancement {
 public:
  using Items = std::span<const Ptr<IInventoryItem>>;
  struct Pick {
    size_t Index;  // among the candidates
    int Units;
    friend bool operator==(Pick, Pick) = default;
  };

  static bool IsMaterialFor(const IInventoryItem& item, const IInventoryItem& candidate);
  static int RoomOf(const IInventoryItem& item);  // the experience that it lacks to its cap
  // Equipment if there is any of so few stars, the best first. Else ore, the richest first, and no more than fits.
  static std::vector<Pick> AutoPick(Items candidates, int maxStars, size_t slots, int room);
  // As much of the experience as whole ores make up, the richest first.
  static std::vector<Reward> OreWorth(int experience);

  Enhancement(Ptr<IInventoryItem> item, Items materials);

  const EnhanceExperienceSplit& Split() const { return _split; }
  CurrencyAmount Price() const { return {CurrencyType::Gold, _split.ClampedExp}; }
  bool WastesOre() const;  // at least a whole one of the poorest kind

  // Pays, uses the materials up and adds their experience. False, and nothing has changed, if the hero lacks the gold
  // or a material, or if the item has no level.
  bool CarryOut() const;

 private:
  Ptr<IInventoryItem> _item;
  std::vector<Ptr<IInventoryItem>> _materials;
  EnhanceExperienceSplit _split;
};
