/*
 * Picks the weapon for a skill's next use from the two active arm slots. The pick is only a
 * snapshot, so IsStillHeld compares the slot's present instance with it.
 */
#include "game/player/skills/weapon_in_turn.hpp"

#include "game/player/equipment/player_equipment.hpp"

bool WeaponInTurn::IsStillHeld() const { return Weapon && Slot && Slot->Instance() == Weapon; }

std::optional<WeaponInTurn> WeaponInTurn::Of(PlayerEquipment& equipment, int uses,
                                             std::initializer_list<ItemCategory> kinds) {
  const auto held = [&](WeaponData::Hand hand) -> std::optional<WeaponInTurn> {
    PlayerEquipmentSlot* slot =
        hand == WeaponData::Hand::Left ? equipment.ActiveLeftArmSlot() : equipment.ActiveRightArmSlot();
    const auto weapon = slot ? slot->Instance().As<::Weapon>() : nullptr;
    const auto data = slot ? slot->HeldWeaponData() : nullptr;
    const auto fits = [&](ItemCategory kind) { return data->ItemCategory().Is(kind); };
    // `fits` dereferences `data`, so the null checks come first.
    if (!weapon || !data || std::ranges::none_of(kinds, fits)) return std::nullopt;
    return WeaponInTurn{hand, slot, weapon};
  };
  const auto right = held(WeaponData::Hand::Right), left = held(WeaponData::Hand::Left);
  // With two fitting weapons, uses 0, 1, 2 give right, left, right. If neither fits, `right` is
  // nullopt.
  return left && (!right || uses % 2 != 0) ? left : right;
}
