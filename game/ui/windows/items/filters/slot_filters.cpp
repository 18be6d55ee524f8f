/*
 * Tests by its weapon data whether an item fits the right or the left hand.
 */
#include "game/ui/windows/items/filters/slot_filters.hpp"

#include "engine/data/types.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/items/views/i_inventory_item.hpp"

REGISTER_TYPE(PrimaryWeaponSlotFilter);
REGISTER_TYPE(SecondaryWeaponSlotFilter);

static bool FitsHand(const IInventoryItem& item, WeaponData::Hand hand) {
  const auto weapon = item.Data<WeaponData>();
  // An item without weapon data doesn't fit. A weapon that can be used in the secondary hand
  // passes for both slots, whatever its primary hand.
  return weapon && (weapon->PrimaryHand() == hand || weapon->CanUseInSecondaryHand());
}

bool PrimaryWeaponSlotFilter::Fits(IInventoryItem& item) { return FitsHand(item, WeaponData::Hand::Right); }
bool SecondaryWeaponSlotFilter::Fits(IInventoryItem& item) { return FitsHand(item, WeaponData::Hand::Left); }
