// What the hero's two hands hold, and the questions that combat and movement ask about it.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/core/function_ref.hpp"
#include "game/combat/weapons/weapon_data.hpp"

// Known as PlayerEquipment::Hands. IsShielded() and IsBow() look only at the left hand, IsStaff() only at the right.
struct PlayerHands {
  Ref<WeaponData> Right, Left;
  bool RightHeldTwoHanded = false, IsDual = false;

  bool IsArmed() const { return Right || Left; }
  bool IsUpHand() const;
  bool IsLightTwoHanded() const;
  bool IsShielded() const { return Is(Left, ItemCategory::Shield); }
  bool IsBow() const { return Is(Left, ItemCategory::Bow); }
  bool IsStaff() const { return Is(Right, ItemCategory::Staff); }
  bool IsSpear() const { return Either(ItemCategory::Spear); }
  bool IsAxe() const { return Either(ItemCategory::Axe); }
  bool IsMace() const { return Either(ItemCategory::Mace); }
  bool IsRanged() const;

  struct HeldWeapon {
    Ref<WeaponData> Weapon;
    WeaponData::Hand Hand;
  };
  std::vector<HeldWeapon> Held() const;  // the right hand first
  std::string ToString() const;          // "Item-Xiphos + empty"

  friend bool operator==(const PlayerHands& a, const PlayerHands& b) {
    return a.Right.Get() == b.Right.Get() && a.Left.Get() == b.Left.Get() &&
           a.RightHeldTwoHanded == b.RightHeldTwoHanded && a.IsDual == b.IsDual;
  }

 private:
  static bool Is(Ref<WeaponData> weapon, ItemCategory category) {
    return weapon && weapon->ItemCategory().Is(category);
  }
  bool Either(ItemCategory category) const { return Is(Right, category) || Is(Left, category); }
};
