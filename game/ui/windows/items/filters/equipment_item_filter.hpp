// The player's choice of types, rarities and grades, by which a list is narrowed. It isn't saved.
#pragma once
#include <span>
#include <vector>

#include "engine/core/event.hpp"
#include "game/items/views/i_inventory_item.hpp"

// Without a choice of types, items of all types pass; the same holds for rarities and grades.
class EquipmentItemFilter : public Shared {
 public:
  using Items = std::span<const Ptr<IInventoryItem>>;
  using Rarity = Ref<ItemStyle>;

  Event<> Changed;

  static ItemCategory TypeOf(const IInventoryItem& item) { return item.ItemCategory(); }
  static Rarity RarityOf(const IInventoryItem& item) { return item.ItemStyle(); }
  static int GradeOf(const IInventoryItem& item);  // its stars

  int ActiveCount() const { return int(_types.size() + _rarities.size() + _grades.size()); }
  bool Matches(const IInventoryItem& item) const {
    return MatchesType(item) && MatchesRarity(item) && MatchesGrade(item);
  }
  bool MatchesType(const IInventoryItem& item) const { return _types.empty() || HasType(TypeOf(item)); }
  bool MatchesRarity(const IInventoryItem& item) const { return _rarities.empty() || HasRarity(RarityOf(item)); }
  bool MatchesGrade(const IInventoryItem& item) const { return _grades.empty() || HasGrade(GradeOf(item)); }
  bool HasType(ItemCategory type) const;
  bool HasRarity(Rarity rarity) const;
  bool HasGrade(int grade) const;

  // How many of the items have this value and pass the choices of the other two kinds.
  int CountType(Items items, ItemCategory type) const;
  int CountRarity(Items items, Rarity rarity) const;
  int CountGrade(Items items, int grade) const;

  void ToggleType(ItemCategory type) { Toggle(_types, type); }
  void ToggleRarity(Rarity rarity) { Toggle(_rarities, rarity); }
  void ToggleGrade(int grade) { Toggle(_grades, grade); }
  void KeepOnly(std::span<const ItemCategory> types, std::span<const Rarity> rarities, std::span<const int> grades);
  void Reset();
  void Clear();  // the same, without raising Changed

 private:
  template <class T> void Toggle(std::vector<T>& chosen, T value) {
    if (std::erase(chosen, value) == 0) chosen.push_back(value);
    Changed.RaiseLogged();
  }

  std::vector<ItemCategory> _types;
  std::vector<Rarity> _rarities;
  std::vector<int> _grades;
};
