// What the bag and the equipment window both let the player do with an item.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "game/items/views/i_inventory_item.hpp"

class AudioEffect;
class PlayerEquipmentSlot;
class UIItemDetails;

namespace ItemActions {

// There it can be enhanced, sealed and mended, which the panel from which it was opened shows afterwards.
Task<> OpenDetails(Ptr<IInventoryItem> equipment, Ref<UIItemDetails> openedFrom);

bool OffersRewardedRepair(const IInventoryItem& item);  // a weapon or armour that is worn down
void Repair(IInventoryItem& item, AssetRef<AudioEffect> sfx);
std::string NameForAnalytics(const IInventoryItem& item);

// What is cursed comes off only by being salvaged, and the player is asked first. False if he keeps it on.
Task<bool> TakeOff(Ptr<IInventoryItem> item, AssetRef<AudioEffect> sfx = {});
// In place of what is there, and out of any other slot. False if the player keeps a cursed item on instead.
Task<bool> PutOn(Ptr<IInventoryItem> item, Ref<PlayerEquipmentSlot> slot);

}  // namespace ItemActions
