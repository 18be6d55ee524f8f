// Gives the hero's tunic another colour, which lasts until the next bottle.
#pragma once
#include "game/items/usable/consumable_item.hpp"

class Material;

class DyeBottle : public ConsumableItem {
 public:
  const AssetRef<Material>& TunicColorMaterial() const { return _tunicColorMaterial; }

  // Several bottles at once would only store the same guid again, so the player is asked about a
  // single one.
  bool AllowMultiUse() const override { return false; }
  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  StatLines GetSources() const override;
  std::optional<int> FixedSellPrice() const override { return 250; }
  void Describe(Fields& f) override;

 protected:
  void ConsumeInternal(int countToUse) override;

 private:
  // Loaded from the content files. Consuming the bottle doesn't touch it.
  AssetRef<Material> _tunicColorMaterial;
};
