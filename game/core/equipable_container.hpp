// A row of slots. Each has the key of an item in another section.
#pragma once
#include <fmt/format.h>

#include <algorithm>
#include <vector>

#include "game/core/items_container.hpp"

struct EquippedItem : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<std::string> ItemId{this, "ItemId"};  // empty: nothing is equipped
};

// A slot also counts as empty if `items` has no item with its key.
template <class T> class EquipableContainer : public PropertiesContainer {
 public:
  EquipableContainer(TreeItem* item, int slotsCount, ItemsContainer<T>& items)
      : PropertiesContainer(item), SlotsCount(std::max(slotsCount, 0)), _items(&items) {
    for (int i = 0; i < SlotsCount; ++i) Add(Make<::EquippedItem>(SlotKey(i)));
  }

  const int SlotsCount;

  ObservableProperty<std::string>& GetSlotAt(int slot) const {
    return GetProperty<::EquippedItem>(SlotKey(slot)).ItemId;
  }
  T* GetEquippedItem(int slot = 0) const { return _items->TryGetItem(GetSlotAt(slot).Value()); }
  void SetEquippedItem(int slot, const T* item) { GetSlotAt(slot) = std::string(item ? item->Key() : ""); }
  void SetEquippedItem(const T* item) { SetEquippedItem(0, item); }

  // Only compares keys, so it still returns true for an item that was removed, until the slot changes.
  bool IsEquipped(std::string_view key) const {
    for (int i = 0; i < SlotsCount; ++i)
      if (GetSlotAt(i).Value() == key) return true;
    return false;
  }
  bool IsEquipped(const T* item) const { return item && IsEquipped(item->Key()); }

  std::vector<int> EmptySlotsIndices() const { return SlotsWhere(true); }
  std::vector<int> FilledSlotsIndices() const { return SlotsWhere(false); }
  bool HasEmptySlot() const { return !EmptySlotsIndices().empty(); }
  bool AnyEquipped() const { return !FilledSlotsIndices().empty(); }

 private:
  static std::string SlotKey(int slot) { return fmt::format("Equip[{}]", slot); }
  std::vector<int> SlotsWhere(bool empty) const {
    std::vector<int> slots;
    for (int i = 0; i < SlotsCount; ++i)
      if (!GetEquippedItem(i) == empty) slots.push_back(i);
    return slots;
  }
  Ref<ItemsContainer<T>> _items;
};
