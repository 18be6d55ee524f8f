// Feeds other items to a piece of equipment, which gains their experience. Each point costs one gold.
#pragma once
#include <span>
#include <vector>

#include "game/items/crafting/enhancement_ore_data.hpp"
#include "game/items/reward.hpp"

class StoreItemAsInventoryItem;

// A single enhancement. It keeps the materials and their counts as they were when its price was computed.
class Enhancement {
 public:
  using Items = std::span<const Ptr<IInventoryItem>>;
  struct Pick {
    size_t Index;  // among the candidates
    int Units;
    friend bool operator==(Pick, Pick) = default;
  };

  static bool IsMaterialFor(const IInventoryItem& item, const IInventoryItem& candidate);
  static int RoomOf(const IInventoryItem& item);  // the experience that it can still gain
  // Picks only materials with at most `maxStars`: equipment, the best first, or, if there is none, ore, the richest
  // first, and no more than `room` takes.
  static std::vector<Pick> AutoPick(Items candidates, int maxStars, size_t slots, int room);
  // Returns whole ores that are together worth at most this experience, the richest first.
  static std::vector<Reward> OreWorth(int experience);

  Enhancement(Ptr<IInventoryItem> item, Items materials);

  const EnhanceExperienceSplit& Split() const { return _split; }
  CurrencyAmount Price() const { return {CurrencyType::Gold, _split.ClampedExp}; }
  bool WastesOre() const;  // whether the ore left over is worth at least one of the poorest kind

  // Pays, uses the materials up and adds their experience. Returns false and changes nothing if the hero lacks the gold
  // or a material, or if the item has no level.
  bool CarryOut() const;

 private:
  Ptr<IInventoryItem> _item;
  std::vector<Ptr<IInventoryItem>> _materials;
  EnhanceExperienceSplit _split;
};
