/*
 * Chooses where an item hangs in the hand, by comparing the slot tag in the weapon's data with the
 * tags on the holders.
 */
#include "game/player/equipment/equipment_slot_tags.hpp"

#include "game/combat/weapons/weapon_data.hpp"
#include "game/core/collection_extensions.hpp"

REGISTER_TYPE(EquipmentSlotTags);

Ref<Transform> EquipmentSlotTags::PickHandHolder(Ref<EquipmentData> data, Holders shieldHolders,
                                                 Holders weaponHolders) {
  const auto weapon = data.As<WeaponData>();
  // Data that isn't a weapon, or is null, has no tag to compare.
  if (!weapon) return GetItemClampedOrDefault(weaponHolders, 0);

  const Holders holders = weapon->IsShield() ? shieldHolders : weaponHolders;
  const std::string& tag = weapon->IsShield() ? weapon->ShieldSlotTag() : weapon->WeaponSlotTag();
  for (auto holder : holders) {
    const auto marks = holder ? holder->Find<EquipmentSlotTags>() : nullptr;
    // A weapon without a tag skips the match and gets the default holder.
    if (marks && !tag.empty() && Contains(marks->_tags, tag)) return holder;
  }
  return GetItemClampedOrDefault(holders, 0);
}
