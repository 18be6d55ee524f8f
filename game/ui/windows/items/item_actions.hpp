// What the bag and the equipment window both let the player do with an item.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "game/items/views/i_inventory_item.hpp"

namespace ItemActions {

Task<> OpenDetails(Ptr<IInventoryItem> equipment);

bool OffersRewardedRepair(const IInventoryItem& item);  // a weapon or armour that is worn down
void Repair(IInventoryItem& item, AssetRef<AudioEffect> sfx);

// What is cursed comes off only by being salvaged, and the player is asked first. False if he keeps it on.
Task<bool> TakeOff(Ptr<IInventoryItem> item, AssetRef<AudioEffect> sfx = {});

}  // namespace ItemActions
