// An item as a cell shows it: with the flags that the cell and its owner share.
#pragma once
#include <string>
#include <unordered_map>

#include "game/combat/damage/damage_type.hpp"
#include "game/core/observable_property.hpp"
#include "game/items/views/i_inventory_item.hpp"

class IInventoryItemPresenter;

class UIInventoryItemAdapter : public Shared {
 public:
  // Only for lookups, never iterated.
  using Cache = std::unordered_map<Ref<IInventoryItem>, Ptr<UIInventoryItemAdapter>>;
  using Icons = std::unordered_map<Ref<ItemData>, Task<Ptr<Sprite>>>;

  explicit UIInventoryItemAdapter(Ptr<IInventoryItem> item);  // without an item a cell looks empty
  // The adapter of a shared view (CacheUtils) stays in the cache with its flags; any other view gets a new adapter.
  // Returns null if `item` is null.
  static Ptr<UIInventoryItemAdapter> GetOrCreate(const Ptr<IInventoryItem>& item, Cache& cache);

  Ref<IInventoryItemPresenter> CurrentPresenter;  // the last cell in which a list has shown it
  ObservableProperty<bool> IsSelected{this}, MultiSelectionEnabled{this}, IsInteractable{this, true};
  bool ShowSelectedCountOnly = false;  // "2" in place of "2 / 7"
  const Ptr<IInventoryItem> Item;

  bool Equals(const UIInventoryItemAdapter& other) const { return Item == other.Item || _guid == other._guid; }
  const std::string& Guid() const { return _guid; }  // of the item
  const Task<Ptr<Sprite>>& Icon();                   // of the item, loaded once
  const Task<Ptr<Sprite>>& ResultIcon();             // of what a recipe makes; an empty task for any other item
  std::span<const DamageType> Elements();            // collected at the first call, or by CollectElements
  void CollectElements();
  void ShareIcon(Icons& icons);  // stored items of one definition load their icon only once

 private:
  const std::string _guid;
  Task<Ptr<Sprite>> _icon, _resultIcon;
  std::optional<std::vector<DamageType>> _elements;
};

namespace UIInventoryItemAdapterUtils {
Ptr<UIInventoryItemAdapter> GetCopyOrNew(Ref<UIInventoryItemAdapter> adapter);  // the same item with fresh flags
}
