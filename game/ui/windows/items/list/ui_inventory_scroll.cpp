/*
 * Turns what the hero owns, or what ItemsDatabase returns, into a sorted list of cells. Initialize
 * stores category and filter, then UpdateUI calls Rebuild, which gathers adapters into _items and
 * has them shown in cells, and picks a selection afterwards. A change of the inventory takes
 * another path: it schedules FollowInventory, which rebuilds too but carries the selection over.
 * Each Rebuild cancels the one before it through _canceller, so its caller must stop when it
 * returns false.
 */
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"

#include <algorithm>

#include "engine/core/wait.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/items/views/currency_as_inventory_item.hpp"
#include "game/items/views/free_points_as_inventory_item.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll_sort_key.hpp"

REGISTER_TYPE(UIInventoryScroll);

// The wait comes after cells 0, 3, 6 and so on, so the first frame makes one cell and each later
// one up to three.
static constexpr int CellsInAFrame = 3;

void UIInventoryScroll::Describe(Fields& f) {
  f("cellTemplate", _cellTemplate, Fill::Required);
  f("content", _content, Fill::Required);
  f("emptyOverlay", _emptyOverlay);
  f("scrollRect", _scrollRect);
}

// OnCreated and both initializers call this; the flag lets only the first call subscribe, or one
// change would schedule several refreshes.
void UIInventoryScroll::TrackInventory() {
  if (std::exchange(_initializedSubscription, true)) return;
  const Callback<void(PropertiesContainer&, TreeElement&)> changed{
      this,
      [this](PropertiesContainer&, TreeElement&) { Scheduler::Schedule(this, &UIInventoryScroll::FollowInventory); }};
  const Inventory& inventory = Facade::Storage->CurrentCharacterStorage().Inventory;
  for (PropertiesContainer& section : inventory.Query<PropertiesContainer>())
    if (&section != &inventory.LockedItems) {
      section.PropertyAdded.Add(changed);
      section.PropertyRemoved.Add(changed);
    }

  // Rebuild checks IsDisposed, so a list that is refreshed after its window has closed initialises
  // the recycler anew.
  if (auto window = FindAbove<WindowBase>(true); window && _scrollRect)
    window->Closed.Add(this, [this](WindowBase&) { _scrollRect->Dispose(); });
}

Task<> UIInventoryScroll::Initialize(::ItemCategory itemCategory, Filter additionalFilter,
                                     Ptr<IInventoryItem> initialSelection) {
  TrackInventory();
  ItemCategory = itemCategory;
  AdditionalFilter = std::move(additionalFilter);
  return UpdateUI(std::move(initialSelection), false);
}

Task<> UIInventoryScroll::InitializeIfNot(::ItemCategory itemCategory, Filter additionalFilter,
                                          Ptr<IInventoryItem> initialSelection) {
  TrackInventory();
  ItemCategory = itemCategory;
  AdditionalFilter = std::move(additionalFilter);
  return UpdateUI(std::move(initialSelection), true);
}

UIInventoryScroll::Items UIInventoryScroll::HeroItems() const {
  CharacterStorage& hero = Facade::Storage->CurrentCharacterStorage();
  Items all;
  for (InventoryItem& item : hero.Inventory.Query<InventoryItem>())
    all.push_back(
        StoreItemAsInventoryItem::GetOrCreate(&item, SupportsSelectCount && As<InventoryItemStackable>(&item)));
  for (CurrencyAccount& account : hero.Wallet.Items()) all.push_back(CurrencyAsInventoryItem::GetOrCreate(&account));
  all.push_back(FreeStatPointsAsInventoryItem::Instance());
  all.push_back(FreeMasteryPointsAsInventoryItem::Instance());
  all.push_back(FreeExperienceAsInventoryItem::Instance());
  return all;
}

// An argument that is left out falls back to the list's own setting, and a missing category to
// Any. The steps run from the least important order to the most: sort key, Rank, Accepts. The last
// two must be stable to keep what came before: ranks 1, 0, 1 for A, B, C give B, A, C.
std::vector<UIInventoryScroll::Adapter> UIInventoryScroll::GatherItems(std::optional<::ItemCategory> itemCategory,
                                                                       Filter additionalFilter) {
  const ::ItemCategory wanted = itemCategory.value_or(ItemCategory.value_or(::ItemCategory::Any));
  const Filter filter = additionalFilter ? additionalFilter : AdditionalFilter;
  std::vector<SortKey> keys;
  for (auto& item : ItemsDatabase ? ItemsDatabase() : HeroItems()) {
    const ::ItemCategory category = item->ItemCategory();
    if (category != ::ItemCategory::None && category.Is(wanted) && (!filter || filter(*item)))
      keys.emplace_back(item, int(keys.size()), OrderByName);
  }
  std::sort(keys.begin(), keys.end());

  std::vector<Adapter> adapters;
  adapters.reserve(keys.size());
  for (auto& key : keys) adapters.push_back(UIInventoryItemAdapter::GetOrCreate(key.Item, _adapters));
  if (Rank) std::ranges::stable_sort(adapters, {}, [this](auto& adapter) { return Rank(*adapter->Item); });
  if (NonInteractableLast) std::ranges::stable_partition(adapters, [this](auto& adapter) { return Accepts(*adapter); });
  return adapters;
}

// An empty filter would make GatherItems fall back to AdditionalFilter, so one that accepts
// everything takes its place.
UIInventoryScroll::Items UIInventoryScroll::ItemsOf(::ItemCategory itemCategory, Filter filter) {
  Items items;
  for (auto& adapter : GatherItems(itemCategory, filter ? filter : Filter([](IInventoryItem&) { return true; })))
    items.push_back(adapter->Item);
  return items;
}

Task<> UIInventoryScroll::UpdateUI(Ptr<IInventoryItem> initialSelection, bool asCached) {
  if (!co_await Rebuild(asCached)) co_return;
  SelectAfterRefresh(initialSelection);
  if (!_scrollRect) co_return;
  // Only a change of category returns to the top; _shownCategory starts empty, so the first
  // refresh does too.
  if (std::exchange(_shownCategory, ItemCategory) != ItemCategory) _scrollRect->Reveal(0);
  if (_selected) _scrollRect->Reveal(int(std::ranges::find(_items, _selected) - _items.begin()));
}

// Refreshes the list after a change of the inventory. The player hasn't asked for that, so the list keeps its position
// and his selection.
Task<> UIInventoryScroll::FollowInventory() {
  // A copy, since Rebuild replaces _items, and RenewSelection must tell items that have left from
  // those picked in another category.
  const std::vector<Adapter> listedBefore = _items;
  // _selected can outlast its deselection, and such an item mustn't be selected again.
  const bool isChosen = _selected && FindInSelection(*_selected) != _selection.end();
  const Ptr<IInventoryItem> chosen = isChosen ? _selected->Item : nullptr;
  if (!co_await Rebuild(false)) co_return;
  RenewSelection(listedBefore);
  SelectAfterRefresh(chosen);
  if (_multiSelection && _selected) SelectedChanged.Raise(_selected);  // it stayed selected: SetSelected raised nothing
  FollowedInventory.Raise();
}

Task<bool> UIInventoryScroll::Rebuild(bool asCached) {
  if (!Alive()) co_return false;
  // Stops an earlier refresh that is still making cells, which would otherwise mix its cells with
  // the new ones.
  _canceller.Cancel();
  _canceller = CancelSource::Linked(this);
  if (!ItemCategory) co_return false;
  const bool gathers = !asCached || _items.empty();
  if (gathers) {
    _items = GatherItems();
    for (auto& adapter : _items) adapter->CollectElements();  // now, since scrolling mustn't allocate
  }
  // In a single selection this also deselects the item; a multi-selection keeps its items and only
  // _selected is cleared.
  SetSelected(nullptr);
  if (_emptyOverlay) _emptyOverlay->SetActive(_items.empty());

  if (!_scrollRect) {
    if (!co_await CreateAllCells().Quiet()) co_return false;
  } else if (!std::exchange(_initialized, true) || gathers || _scrollRect->IsDisposed()) {
    // Reached on the first refresh, after a gathering, or once the recycler has been disposed;
    // otherwise it isn't initialised again.
    _scrollRect->Prototype = _cellTemplate;
    co_await _scrollRect->Initialise(this);
  }
  UpdateIntractability();
  co_return true;
}

Task<> UIInventoryScroll::CreateAllCells() {
  // Taken at once, because a newer refresh replaces _canceller while this one waits.
  const CancelToken token = _canceller.Token();
  TransformExtensions::DestroyAllChild(*_content);
  for (int index = 0; index < Count(); ++index) {
    SceneObject& cell = Clone(*_cellTemplate, Place::Under(*_content)).Object();
    cell.SetActive(true);
    Bind(cell, index);
    if (index % CellsInAFrame == 0) co_await Wait::NextFrame(token);
  }
}

bool UIInventoryScroll::Accepts(UIInventoryItemAdapter& adapter) const {
  return !ItemInteractionValidator || ItemInteractionValidator(adapter);
}

// TellSelection calls this too, so a validator may depend on what is selected.
void UIInventoryScroll::UpdateIntractability() {
  for (auto& adapter : _items) adapter->IsInteractable = Accepts(*adapter);
}

void UIInventoryScroll::Bind(SceneObject& cell, int index) {
  const auto presenter = cell.FindBelow<IInventoryItemPresenter>(true);
  const Adapter adapter = _items.at(size_t(index));
  adapter->IsInteractable = Accepts(*adapter);
  Mark(*adapter, FindInSelection(*adapter) != _selection.end());
  adapter->ShareIcon(_icons);
  presenter->Present(adapter, _cellClicked, _cellDeselected);
  adapter->CurrentPresenter = presenter;
  ItemBinding.Raise(*presenter);
}

// An adapter may still point to a cell that shows another item by now, so the cell must point back
// to it and be active.
SceneObject* UIInventoryScroll::CellOf(const Adapter& adapter) {
  const auto cell = adapter ? adapter->CurrentPresenter : nullptr;
  return cell && cell->ItemAdapter() == adapter && cell->CellObject().ActiveSelf() ? &cell->CellObject() : nullptr;
}
