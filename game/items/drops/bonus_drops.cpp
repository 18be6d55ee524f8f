/*
 * Decides whether a bonus item may drop at a level, which may equal the item's minimum, and throws
 * it into the world.
 */
#include "game/items/drops/bonus_drops.hpp"

#include "game/save/schema/storage.hpp"

bool BonusDrops::DropsAt(const ItemData& item, std::optional<int> playerLevel) {
  if (!playerLevel) playerLevel = Facade::Storage->CurrentCharacterStorage().Progress.Player.Level.Level();
  return item.CanDropFromChest() && item.MinPlayerLevelToDrop() <= *playerLevel;
}

Task<Ref<InteractablePickUp>> BonusDrops::Throw(Ptr<ItemData> item, Vec3 position, Ref<Scene> scene) {
  if (!item) co_return nullptr;
  co_return co_await item->DropItem(position, scene);
}
