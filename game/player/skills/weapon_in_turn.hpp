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

  // The right hand comes first, and then whenever `uses` is even. None without such a weapon, or before its model is
  // there.
  static std::optional<WeaponInTurn> Of(PlayerEquipment& equipment, int uses,
                                        std::initializer_list<ItemCategory> kinds);
};
