/*
 * Describes ore to the player and works out how a mix of materials fills the room for experience
 * that a piece has left.
 */
#include "game/items/crafting/enhancement_ore_data.hpp"

#include "game/items/crafting/resource_item.hpp"
#include "game/items/views/i_inventory_item.hpp"

REGISTER_TYPE(EnhancementOreData);

StatLines EnhancementOreData::GetLocalizedStats(IInventoryItem&) const {
  return {MasterText("Weapon Enhancement Material-main-desc"),
          MasterText("Enhancement Ore Description", NumberText(_experience, "n0"))};
}

StatLines EnhancementOreData::GetSources() const {
  return WithMarbleSentinels(
      {MasterText("Chests"), MasterText("Quests"), MasterText("Dungeons"), MasterText("Mystery Shop")});
}

void EnhancementOreData::Describe(Fields& f) {
  StackableItem::Describe(f);
  f("experience", _experience);
}

// Other materials fill the room first. With room for 100, 70 from other items and 50 from ore, the
// ore gives 30: the total is 120, the clamped part 100 and the ore excess 20. Null materials are
// skipped, and a negative room counts as 0.
EnhanceExperienceSplit EnhanceExperienceSplit::Calculate(std::span<const Ptr<IInventoryItem>> materials,
                                                         int maxAllowedAddExp) {
  int ore = 0, other = 0;
  for (auto& material : materials) {
    if (!material) continue;
    int& sum = material->Data<EnhancementOreData>() ? ore : other;
    sum += material->ExperienceAsEnhanceResource();
  }
  const int cap = std::max(maxAllowedAddExp, 0);
  const int fromOther = std::min(other, cap), fromOre = std::min(ore, cap - fromOther);
  return {.TotalExp = ore + other, .ClampedExp = fromOther + fromOre, .OreExcessExp = ore - fromOre};
}
