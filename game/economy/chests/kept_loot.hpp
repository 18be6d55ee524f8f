// What a dungeon's chest gave lies in the hero's save until he has taken it, and falls again whenever he comes back.
#pragma once
#include <vector>

#include "game/items/drops/roll_drop.hpp"

struct ChestContents;
struct InventoryItemEquipment;

namespace KeptLoot {
void Keep(ChestContents& contents, const ItemDataAsInventoryItem& piece);
std::vector<Ptr<InventoryItemEquipment>> NotLying(const ChestContents& contents);  // on the ground already
Task<Ref<InteractablePickUp>> Drop(Ref<ChestContents> contents, Ptr<InventoryItemEquipment> thing, Vec3 from,
                                   Ref<Scene> scene, Fall fall);
}  // namespace KeptLoot
