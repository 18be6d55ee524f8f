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
  // Both are only asked, never walked.
  using Cache = std::unordered_map<Ref<IInventoryItem>, Ptr<UIInventoryItemAdapter>>;
  using Icons = std::unordered_map<Ref<ItemData>, Task<Ptr<Sprite>>>;

  explicit UIInventoryItemAdapter(Ptr<IInventoryItem> item);  // without an item a cell looks empty
  // A view that all share keeps its adapter, and so its flags, in the cache; any other gets a new one. None for no
  // item.
  static Ptr<UIInventoryItemAdapter> GetOrCreate(const Ptr<IInventoryItem>& item, Cache& cache);

  Ref<IInventoryItemPresenter> CurrentPresenter;  // the last cell that a list gave it to
  ObservableProperty<bool> IsSelected{this}, MultiSelectionEnabled{this}, IsInteractable{this, true};
  bool ShowSelectedCountOnly = false;  // "2" in place of "2 / 7"
  const Ptr<IInventoryItem> Item;

  bool Equals(const UIInventoryItemAdapter& other) const { return Item == other.Item || _guid == other._guid; }
  const std::string& Guid() const { return _guid; }  // of the item
  const Task<Ptr<Sprite>>& Icon();                   // of the item, asked for once
  const Task<Ptr<Sprite>>& ResultIcon();             // of what a recipe makes; no task for any other item
  std::span<const DamageType> Elements();            // as they were collected last, or else now
  void CollectElements();
  void ShareIcon(Icons& icons);  // stored items of one definition ask only once between them

 private:
  const std::string _guid;
  Task<Ptr<Sprite>> _icon, _resultIcon;
  std::optional<std::vector<DamageType>> _elements;
};

namespace UIInventoryItemAdapterUtils {
Ptr<UIInventoryItemAdapter> GetCopyOrNew(Ref<UIInventoryItemAdapter> adapter);  // the same item with fresh flags
}
