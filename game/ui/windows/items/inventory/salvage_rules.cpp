/*
 * Sorts items for salvaging by their data type and flags: ValidateSalvageInteractable says what
 * may be picked at all, and CanAutoSalvage narrows this to what a filter may pick unasked.
 */
#include "game/ui/windows/items/inventory/salvage_rules.hpp"

#include "game/combat/weapons/weapon_data.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/equipment/ring_data.hpp"
#include "game/items/inventory/errand_mark.hpp"
#include "game/items/pickups/loot_filter.hpp"
#include "game/ui/windows/items/item_flags.hpp"

bool SalvageRules::IsSalvageKind(const IInventoryItem& item) {
  return item.Data<WeaponData>() || item.Data<ArmourData>() || item.Data<RingData>() || item.Data<HealPotionData>();
}

bool SalvageRules::IsSalvageFilterItem(IInventoryItem& item) { return bool(item.Data<EquipmentData>()); }

bool SalvageRules::ValidateSalvageInteractable(const IInventoryItem& item) {
  return !ItemFlags::IsEquipped(item) && !ItemFlags::IsLocked(item) && !IsPromised(item) && IsSalvageKind(item);
}

bool SalvageRules::IsValuable(const IInventoryItem& item) { return LootFilter::IsRare(item) || IsForErrand(item); }

bool SalvageRules::CanAutoSalvage(const IInventoryItem& item) {
  // A rare ring that is neither worn, locked nor promised fails here but passes
  // ValidateSalvageInteractable, so it can still be picked by hand.
  return ValidateSalvageInteractable(item) && !IsValuable(item);
}
