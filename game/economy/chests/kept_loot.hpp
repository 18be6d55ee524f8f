// What a dungeon's chest gave lies in the hero's save until he has taken it, and falls again whenever he comes back.
#pragma once
#include <vector>

#include "engine/core/task.hpp"
#include "engine/math/vector.hpp"

class InteractablePickUp;
class ItemDataAsInventoryItem;
class Scene;
struct ChestContents;
struct InventoryItemEquipment;

namespace KeptLoot {
void Keep(ChestContents& contents, const ItemDataAsInventoryItem& piece);
std::vector<Ptr<InventoryItemEquipment>> NotLying(const ChestContents& contents);  // on the ground already
Task<Ref<InteractablePickUp>> Drop(Ref<ChestContents> contents, Ptr<InventoryItemEquipment> thing, Vec3 from,
                                   Ref<Scene> scene);
}  // namespace KeptLoot
