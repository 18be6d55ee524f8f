// What the bag and the equipment window both let the player do with an item.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "game/items/views/i_inventory_item.hpp"

class AudioEffect;
class PlayerEquipmentSlot;
class UIItemDetails;

namespace ItemActions {

// Opens the window in which a piece can be enhanced, sealed and mended. When it closes, `openedFrom` shows the changes.
Task<> OpenDetails(Ptr<IInventoryItem> equipment, Ref<UIItemDetails> openedFrom);

bool OffersRewardedRepair(const IInventoryItem& item);  // for a weapon or armour that is somewhat worn
void Repair(IInventoryItem& item, AssetRef<AudioEffect> sfx);
std::string NameForAnalytics(const IInventoryItem& item);

// A cursed item comes off only by being salvaged, and the player is asked first. Returns false if he keeps it on.
Task<bool> TakeOff(Ptr<IInventoryItem> item, AssetRef<AudioEffect> sfx = {});
// Replaces what is in the slot, and takes the item out of any other slot. Returns false if the player keeps a cursed
// item on instead.
Task<bool> PutOn(Ptr<IInventoryItem> item, Ref<PlayerEquipmentSlot> slot);

}  // namespace ItemActions
