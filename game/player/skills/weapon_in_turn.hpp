// The weapon that a skill uses next: while both hands hold a fitting one, they take turns.
//
//   const auto knife = WeaponInTurn::Of(hero.Equipment(), _throws, {ItemCategory::Dagger});
//   if (!knife) co_return Refuse(NoDaggerKey);
//   …                                             // the hero may change or lose his weapons while he aims
//   if (knife->IsStillHeld()) Throw(*knife);
#pragma once
#include <initializer_list>
#include <optional>

#include "game/combat/weapons/weapon.hpp"

class PlayerEquipmentSlot;

struct WeaponInTurn {
  WeaponData::Hand Hand;
  Ref<PlayerEquipmentSlot> Slot;
  Ref<::Weapon> Weapon;

  bool IsStillHeld() const;

  // `uses` counts the uses so far: with two such weapons, an even number returns the right one, an odd number the left.
  // Nullopt if no hand holds such a weapon, or while its model is still loading.
  static std::optional<WeaponInTurn> Of(PlayerEquipment& equipment, int uses,
                                        std::initializer_list<ItemCategory> kinds);
};
