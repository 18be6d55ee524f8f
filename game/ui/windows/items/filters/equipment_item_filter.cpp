#include "game/ui/windows/items/filters/equipment_item_filter.hpp"

#include <algorithm>

#include "game/ui/windows/items/item_flags.hpp"

template <class Range, class T> static bool IsAmong(const Range& all, const T& value) {
  return std::find(all.begin(), all.end(), value) != all.end();
}

int EquipmentItemFilter::GradeOf(const IInventoryItem& item) { return ItemFlags::StarsOf(item).value_or(0); }

bool EquipmentItemFilter::HasType(ItemCategory type) const { return IsAmong(_types, type); }
bool EquipmentItemFilter::HasRarity(Rarity rarity) const { return IsAmong(_rarities, rarity); }
bool EquipmentItemFilter::HasGrade(int grade) const { return IsAmong(_grades, grade); }

int EquipmentItemFilter::CountType(Items items, ItemCategory type) const {
  return int(std::ranges::count_if(
      items, [&](auto& item) { return TypeOf(*item) == type && MatchesRarity(*item) && MatchesGrade(*item); }));
}

int EquipmentItemFilter::CountRarity(Items items, Rarity rarity) const {
  return int(std::ranges::count_if(
      items, [&](auto& item) { return RarityOf(*item) == rarity && MatchesType(*item) && MatchesGrade(*item); }));
}

int EquipmentItemFilter::CountGrade(Items items, int grade) const {
  return int(std::ranges::count_if(
      items, [&](auto& item) { return GradeOf(*item) == grade && MatchesType(*item) && MatchesRarity(*item); }));
}

void EquipmentItemFilter::KeepOnly(std::span<const ItemCategory> types, std::span<const Rarity> rarities,
                                   std::span<const int> grades) {
  auto keep = [](auto& chosen, auto offered) {
    return std::erase_if(chosen, [&](auto& value) { return !IsAmong(offered, value); });
  };
  if (keep(_types, types) + keep(_rarities, rarities) + keep(_grades, grades) > 0) Changed.RaiseLogged();
}

void EquipmentItemFilter::Reset() { KeepOnly({}, {}, {}); }

void EquipmentItemFilter::Clear() {
  _types.clear();
  _rarities.clear();
  _grades.clear();
}
