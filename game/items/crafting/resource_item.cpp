/*
 * Supplies the texts for plain resources, and a helper that other items use to extend their lists
 * of sources.
 */
#include "game/items/crafting/resource_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(ResourceItem);

StatLines ResourceItem::GetLocalizedStats(IInventoryItem& item) const {
  return CountAnd(item, {MasterText("Resource purpose")});
}

StatLines ResourceItem::GetSources() const { return {MasterText("Dismantle Equipment"), MasterText("Mystery Shop")}; }

StatLines WithMarbleSentinels(StatLines sources) {
  const auto& states = Facade::Storage->CurrentCharacterStorage().Progress.ObjectStates;
  const auto* sentinels = states.TryGetItem("MarbleStatueEnemyActivator");
  // The state may be missing altogether, which counts the same as never woken, so the list is
  // returned unchanged.
  if (sentinels && sentinels->State) sources.push_back(MasterText("Defeat Marble Sentinels"));
  return sources;
}
