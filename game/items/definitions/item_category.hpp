// The tree of what an item can be: a dagger is a sword, a melee weapon and a weapon.
#pragma once
#include <cstdint>
#include <span>
#include <string_view>

class DataReader;
class DataWriter;
class JsonNode;
class LocString;

// A small value. In files it is its Guid: "itemCategory": "Dagger".
class ItemCategory {
 public:
  constexpr ItemCategory() = default;  // None

  static const ItemCategory Any, Weapon, Shield, MeleeWeapon, Sword, ShortSword, Dagger, GreatSword, Mace, GreatMace,
      Spear, Axe, BigAxe, RangedWeapon, Bow, Wand, Staff, Armour, Helmet, Body, Gloves, Boots, Consumables, Potion,
      Jewelry, Ring, Pendant, Ammo, Component, Other, Key, Scroll, Schema, Currency, None;

  bool Is(ItemCategory type) const;  // whether it is `type` or lies below it
  bool IsNot(ItemCategory type) const { return !Is(type); }
  bool IsEquipment() const;

  constexpr int Index() const { return _index; }  // depth first through the tree: lists sort by it
  std::string_view Guid() const;                  // "Dagger"
  LocString DisplayName() const;

  static ItemCategory GetSingletonValue(std::string_view guid);  // None if it is unknown
  static std::span<const ItemCategory> AllTypes();               // in the order of Index()

  friend constexpr bool operator==(ItemCategory, ItemCategory) = default;

 private:
  static constexpr int Count = 35;
  constexpr explicit ItemCategory(int index) : _index(uint8_t(index)) {}
  uint8_t _index = Count - 1;
};
void ReadValue(ItemCategory& to, const JsonNode& from, DataReader& reader);
void WriteValue(const ItemCategory& from, DataWriter& writer);

inline constexpr ItemCategory ItemCategory::Any{0}, ItemCategory::Weapon{1}, ItemCategory::Shield{2},
    ItemCategory::MeleeWeapon{3}, ItemCategory::Sword{4}, ItemCategory::ShortSword{5}, ItemCategory::Dagger{6},
    ItemCategory::GreatSword{7}, ItemCategory::Mace{8}, ItemCategory::GreatMace{9}, ItemCategory::Spear{10},
    ItemCategory::Axe{11}, ItemCategory::BigAxe{12}, ItemCategory::RangedWeapon{13}, ItemCategory::Bow{14},
    ItemCategory::Wand{15}, ItemCategory::Staff{16}, ItemCategory::Armour{17}, ItemCategory::Helmet{18},
    ItemCategory::Body{19}, ItemCategory::Gloves{20}, ItemCategory::Boots{21}, ItemCategory::Consumables{22},
    ItemCategory::Potion{23}, ItemCategory::Jewelry{24}, ItemCategory::Ring{25}, ItemCategory::Pendant{26},
    ItemCategory::Ammo{27}, ItemCategory::Component{28}, ItemCategory::Other{29}, ItemCategory::Key{30},
    ItemCategory::Scroll{31}, ItemCategory::Schema{32}, ItemCategory::Currency{33}, ItemCategory::None{34};
