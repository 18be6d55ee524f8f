// The sorted list of items, which owns the selection and follows the hero's inventory. The preset "item-list" contains
// one.
#pragma once
#include <optional>
#include <vector>

#include "engine/scene/component.hpp"
#include "engine/ui/widgets/ui_recycler.hpp"
#include "game/ui/windows/items/cell/i_inventory_item_presenter.hpp"

// With a recycler only the visible cells exist, and the tasks that this list returns have already ended. Without one it
// makes a cell for each item, a few in a frame, for a layout to place.
class UIInventoryScroll : public Component, public IListSource {
 public:
  using Adapter = Ptr<UIInventoryItemAdapter>;
  using Items = std::vector<Ptr<IInventoryItem>>;
  using Filter = Callback<bool(IInventoryItem&)>;

  bool SupportsSelectCount = false;  // the player can pick a part of a stack
  bool OrderByName = true;
  bool NonInteractableLast = false;
  int (*Rank)(const IInventoryItem&) = nullptr;  // items with a lower one come first
  bool CanDeselect = false;                      // false: a refresh selects an item if none is selected
  std::optional<::ItemCategory> ItemCategory;
  Filter AdditionalFilter;
  Callback<bool(UIInventoryItemAdapter&)> ItemInteractionValidator;
  Callback<Items()> ItemsDatabase;  // if set, used in place of all that the hero has

  Event<Adapter> SelectedChanged;  // read Selected and Selection again; one change may raise it several times
  Event<Adapter> Clicked;          // after the click has changed the selection
  Event<IInventoryItemPresenter&> ItemBinding;
  Event<> FollowedInventory;  // the list has refreshed after a change of the inventory

  Task<> Initialize(::ItemCategory itemCategory, Filter additionalFilter = {},
                    Ptr<IInventoryItem> initialSelection = {});
  // Like Initialize, but a list that isn't empty keeps its items.
  Task<> InitializeIfNot(::ItemCategory itemCategory, Filter additionalFilter = {},
                         Ptr<IInventoryItem> initialSelection = {});
  Task<> UpdateUI(Ptr<IInventoryItem> initialSelection = {}, bool asCached = false);
  // Returns the sorted items without changing what is shown. By default, uses the list's own category and filter.
  std::vector<Adapter> GatherItems(std::optional<::ItemCategory> itemCategory = {}, Filter additionalFilter = {});
  Items ItemsOf(::ItemCategory itemCategory, Filter filter = {});  // the same, but by default without a filter
  const std::vector<Adapter>& CurrentItems() const { return _items; }
  void UpdateIntractability();

  const Adapter& Selected() const { return _selected; }  // the last one chosen, even if it is deselected by now
  Ptr<IInventoryItem> SelectedItem() const { return _selected ? _selected->Item : nullptr; }
  void SetSelected(Adapter adapter);  // a multi-selection keeps its other items: SetSelection({}) clears it
  const std::vector<Adapter>& Selection() const { return _selection; }
  void SetSelection(std::vector<Adapter> adapters);  // all at once, with a single SelectedChanged
  bool MultiSelection() const { return _multiSelection; }
  void SetMultiSelection(bool many);
  static SceneObject* CellOf(const Adapter& adapter);  // null while the list has no cell for it
  SceneObject* SelectedCell() const { return CellOf(_selected); }

  int Count() override { return int(_items.size()); }
  void Bind(SceneObject& cell, int index) override;
  void OnCreated() override { TrackInventory(); }
  void Describe(Fields& f) override;

 private:
  struct SortKey;

  void TrackInventory();
  Task<> FollowInventory();
  Items HeroItems() const;
  Task<bool> Rebuild(bool asCached);  // false if no category is set yet, or a newer refresh has taken over
  Task<> CreateAllCells();
  bool Accepts(UIInventoryItemAdapter& adapter) const;

  // ui_inventory_scroll_selection.cpp
  std::vector<Adapter>::const_iterator FindInSelection(const UIInventoryItemAdapter& adapter) const;
  void SelectAfterRefresh(const Ptr<IInventoryItem>& wanted);
  void RenewSelection(const std::vector<Adapter>& listedBefore);
  bool AddToSelection(Adapter adapter);
  bool RemoveFromSelection(Adapter adapter);
  void Mark(UIInventoryItemAdapter& adapter, bool selected) const;
  void TellSelection();
  void OnCellClicked(const ClickedArgs& click);
  void OnCellDeselected(const ClickedArgs& click);

  Ref<UiRect> _cellTemplate, _content;
  Ref<SceneObject> _emptyOverlay;
  Ref<UiRecycler> _scrollRect;

  std::vector<Adapter> _items, _selection;
  Adapter _selected;
  UIInventoryItemAdapter::Cache _adapters;
  UIInventoryItemAdapter::Icons _icons;
  CancelSource _canceller;
  std::optional<::ItemCategory> _shownCategory;
  bool _multiSelection = false, _initialized = false, _initializedSubscription = false;
  const IInventoryItemPresenter::ClickHandler _cellClicked{this, &UIInventoryScroll::OnCellClicked},
      _cellDeselected{this, &UIInventoryScroll::OnCellDeselected};
};
