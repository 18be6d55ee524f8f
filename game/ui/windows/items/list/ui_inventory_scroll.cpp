#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"

#include <algorithm>

#include "engine/core/wait.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "game/app/facade.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/items/views/currency_as_inventory_item.hpp"
#include "game/items/views/free_points_as_inventory_item.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/windows/items/list/item_sort_key.hpp"

REGISTER_TYPE(UIInventoryScroll);

static constexpr int CellsInAFrame = 3;

void UIInventoryScroll::Describe(Fields& f) {
  f("cellTemplate", _cellTemplate, Fill::Required), f("content", _content, Fill::Required);
  f("emptyOverlay", _emptyOverlay), f("scrollRect", _scrollRect);
}

void UIInventoryScroll::TrackInventory() {
  if (std::exchange(_initializedSubscription, true)) return;
  const Callback<void(PropertiesContainer&, TreeElement&)> changed{
      this, [this](PropertiesContainer&, TreeElement&) { Scheduler::Schedule(this, &UIInventoryScroll::Refresh); }};
  const Inventory& inventory = Facade::Storage->CurrentCharacterStorage().Inventory;
  for (PropertiesContainer& section : inventory.Query<PropertiesContainer>())
    if (&section != &inventory.LockedItems) section.PropertyAdded.Add(changed), section.PropertyRemoved.Add(changed);

  if (auto window = FindAbove<WindowBase>(true); window && _scrollRect)
    window->Closing.Add(this, [this](WindowBase&) { _scrollRect->Dispose(); });
}

Task<> UIInventoryScroll::Initialize(::ItemCategory itemCategory, Filter additionalFilter,
                                     Ptr<IInventoryItem> initialSelection) {
  TrackInventory();
  ItemCategory = itemCategory, AdditionalFilter = std::move(additionalFilter);
  return UpdateUI(std::move(initialSelection), false);
}

Task<> UIInventoryScroll::InitializeIfNot(::ItemCategory itemCategory, Filter additionalFilter,
                                          Ptr<IInventoryItem> initialSelection) {
  TrackInventory();
  ItemCategory = itemCategory, AdditionalFilter = std::move(additionalFilter);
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

std::vector<UIInventoryScroll::Adapter> UIInventoryScroll::GatherItems(std::optional<::ItemCategory> itemCategory,
                                                                       Filter additionalFilter) {
  const ::ItemCategory wanted = itemCategory.value_or(ItemCategory.value_or(::ItemCategory::Any));
  const Filter filter = additionalFilter ? additionalFilter : AdditionalFilter;
  std::vector<ItemSortKey> keys;
  for (auto& item : ItemsDatabase ? ItemsDatabase() : HeroItems()) {
    const ::ItemCategory category = item->ItemCategory();
    if (category != ::ItemCategory::None && category.Is(wanted) && (!filter || filter(*item)))
      keys.emplace_back(item, int(keys.size()), OrderByName);
  }
  std::sort(keys.begin(), keys.end());

  std::vector<Adapter> adapters;
  adapters.reserve(keys.size());
  for (auto& key : keys) adapters.push_back(UIInventoryItemAdapter::GetOrCreate(key.Item, _adapters));
  if (NonInteractableLast) std::ranges::stable_partition(adapters, [this](auto& adapter) { return Accepts(*adapter); });
  return adapters;
}

UIInventoryScroll::Items UIInventoryScroll::ItemsOf(::ItemCategory itemCategory, Filter filter) {
  Items items;
  for (auto& adapter : GatherItems(itemCategory, filter ? filter : Filter([](IInventoryItem&) { return true; })))
    items.push_back(adapter->Item);
  return items;
}

Task<> UIInventoryScroll::UpdateUI(Ptr<IInventoryItem> initialSelection, bool asCached) {
  if (!Alive()) co_return;
  _canceller.Cancel();
  _canceller = CancelSource::Linked(this);
  if (!ItemCategory) co_return;
  const bool gathers = !asCached || _items.empty();
  if (gathers) _items = GatherItems();
  SetSelected(nullptr);
  if (_emptyOverlay) _emptyOverlay->SetActive(_items.empty());

  if (!_scrollRect) {
    if (!co_await CreateAllCells().Quiet()) co_return;  // a newer refresh has taken over
  } else if (!std::exchange(_initialized, true) || gathers || _scrollRect->IsDisposed()) {
    _scrollRect->Prototype = _cellTemplate;
    co_await _scrollRect->Initialise(this);
  }
  UpdateIntractability();
  SelectAfterRefresh(initialSelection);
}

Task<> UIInventoryScroll::CreateAllCells() {
  const CancelToken token = _canceller.Token();
  TransformExtensions::DestroyAllChild(*_content);
  for (int index = 0; index < Count(); ++index) {
    SceneObject& cell = Clone(*_cellTemplate, Place::Under(*_content)).Object();
    cell.SetActive(true);
    Bind(cell, index);
    if (index % CellsInAFrame == 0) co_await Wait::NextFrame(token);
  }
}

void UIInventoryScroll::SelectAfterRefresh(const Ptr<IInventoryItem>& initialSelection) {
  if (initialSelection) {
    const std::string guid = initialSelection->Guid();
    const auto found = std::ranges::find_if(_items, [&](auto& adapter) { return adapter->Guid() == guid; });
    const int index = int(found - _items.begin());
    SetSelected(index < Count() ? *found : nullptr);
    if (_scrollRect && !_scrollRect->CellOf(index)) _scrollRect->ScrollTo(index);
  }
  if (_selected || CanDeselect) return;
  const auto first = std::ranges::find_if(_items, [](auto& adapter) { return adapter->IsInteractable.Value(); });
  if (first != _items.end()) SetSelected(*first);
}

bool UIInventoryScroll::Accepts(UIInventoryItemAdapter& adapter) const {
  return !ItemInteractionValidator || ItemInteractionValidator(adapter);
}

void UIInventoryScroll::UpdateIntractability() {
  for (auto& adapter : _items) adapter->IsInteractable = Accepts(*adapter);
}

void UIInventoryScroll::Bind(SceneObject& cell, int index) {
  const auto presenter = cell.FindBelow<IInventoryItemPresenter>(true);
  const Adapter adapter = _items.at(size_t(index));
  adapter->IsInteractable = Accepts(*adapter);
  Mark(*adapter, FindInSelection(*adapter) != _selection.end());
  presenter->Present(adapter, _cellClicked, _cellDeselected);
  adapter->CurrentPresenter = presenter;
  ItemBinding.Raise(*presenter);
}

SceneObject* UIInventoryScroll::SelectedCell() const {
  const auto cell = _selected ? _selected->CurrentPresenter : nullptr;
  return cell && cell->ItemAdapter() == _selected && cell->CellObject().ActiveSelf() ? &cell->CellObject() : nullptr;
}
