/*
 * Lets the player pick a hammer and strike damaged pieces with it. Initialize sets the hammer and
 * the piece, refills both lists and updates the controls. The hammer in use decides what the list
 * of pieces contains, so a change of hammer is followed by a refresh. `_pendingSelection` carries
 * a wanted selection to the next refresh, and `_pinnedItem` keeps a piece listed that the hammer
 * can't mend. The hammers lie in an overlay that blocks the bench while it is open, and focus is
 * moved on after each step.
 */
#include "game/ui/windows/items/repair/window_repair_hammer.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/items/equipment/durability_settings.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/usable/repair_hammer_data.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/items/filters/item_ui_category_toggle.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"
#include "game/ui/windows/items/repair/repair_preview.hpp"

REGISTER_TYPE(Window_RepairHammer);

namespace {
Task<> OpenWith(Ptr<IInventoryItem> hammer) {
  const auto window = co_await WindowManager::OpenWindowAsync(WindowOf<Window_RepairHammer>);
  window->Initialize(hammer, nullptr);
}

// Zero also stands for no hammer and for an item that has no count.
int CountOf(const Ptr<IInventoryItem>& hammer) { return hammer && hammer->Count() ? hammer->Count()->Value() : 0; }
bool IsDamaged(const IInventoryItem& item) {
  return item.Data<IDurabilitySettings>() && item.Durability() && item.Durability()->Value() < 1;
}

// Returns the first hammer of the most durable kind, or null if the hero has none. The eternal hammer doesn't count.
Ptr<IInventoryItem> BestHammer() {
  Ptr<IInventoryItem> best;
  for (auto& stored : Facade::Storage->CurrentCharacterStorage().Inventory.Query<InventoryItem>()) {
    const auto data = Facade::TryGetItem<RepairHammerData>(stored.DataGuid.Value());
    // Comparing with `<=` keeps the first of equally durable hammers.
    if (!data || (best && data->Durability() <= best->Data<RepairHammerData>()->Durability())) continue;
    // The count is tested before `best` is replaced, so an empty entry can't displace a weaker
    // hammer that is in stock.
    if (auto hammer = StoreItemAsInventoryItem::GetOrCreate(&stored); CountOf(hammer) > 0) best = hammer;
  }
  return best;
}

// Two of the tooltips are optional in Describe, so null is accepted.
void Show(Ref<SceneObject> object, bool shown) {
  if (object) object->SetActive(shown);
}
}  // namespace

// Subscribed at start-up rather than by a window, since the request is what opens the window.
START_UP(BeforeFirstScene,
         [] { IRepairHammerData::UseRequested.Add([](Ptr<IInventoryItem> hammer) { OpenWith(hammer).Detach(); }); });

void Window_RepairHammer::OnCreated() {
  KorvaneWindow::OnCreated();
  _selectHammerOverlay->SetActive(false);
  _selectHammerScroll->SelectedChanged.Add(this,
                                           [this](const auto&) { OfferHammer(_selectHammerScroll->SelectedItem()); });
  // The player may have bought a hammer in the shop, which opens above this window.
  _selectHammerScroll->FollowedInventory.Add(this, &Window_RepairHammer::UpdateSelectedItemUI);
  if (_scroll) BindList();
  if (_cancelChoice) _cancelChoice->Clicked.Add(this, &Window_RepairHammer::HideSelectionOverlay);
  _repair->Clicked.Add(this, &Window_RepairHammer::Strike);
  // If Initialize ran while the window was inactive, this is the refresh that picks up its
  // `_pendingSelection`.
  Opening.Add(this, [this](WindowBase&) { RefreshItemsToRepair(ItemCategory::Any); });
  // No hammer is set yet, so this presents an empty cell until Initialize is called.
  PresentHammer();
  UpdateSelectedItemUI();
}

void Window_RepairHammer::BindList() {
  // A pinned piece can be listed although the hammer can't mend it, so cells are checked
  // separately from Filter.
  _scroll->ItemInteractionValidator = {this, [this](UIInventoryItemAdapter& cell) { return CanRepairNow(*cell.Item); }};
  _scroll->SelectedChanged.Add(this, [this](const auto&) {
    // Kept in step with the list because OfferHammer hands this piece back to Initialize when
    // another hammer is chosen.
    _itemToRepair = _scroll->SelectedItem();
    UpdateSelectedItemUI();
    WindowFocus::Renew(&_repair->Object());
  });
  _scroll->Clicked.Add(this, [this](const UIInventoryScroll::Adapter& clicked) {
    // Clicking another piece gives up the pin, and the refresh removes the formerly pinned one if
    // this hammer can't mend it.
    if (_pinnedItem && !IsPinned(*clicked->Item)) {
      _pinnedItem = nullptr;
      RefreshItemsToRepair(ListedCategory());
    }
    FocusNextStep();
  });
  for (auto tab : _toggles)
    tab->Toggle().Changed.Add(this, [this, tab](bool isOn) {
      if (!isOn) return;
      // A tab that reports the category already listed leaves the pin alone.
      if (ListedCategory() != tab->Category()) _pinnedItem = nullptr;
      RefreshItemsToRepair(tab->Category());
    });
}

void Window_RepairHammer::InitializeWithBestHammer(Ptr<IInventoryItem> itemToRepair) {
  Initialize(BestHammer(), std::move(itemToRepair));
}

void Window_RepairHammer::Initialize(Ptr<IInventoryItem> repairHammer, Ptr<IInventoryItem> itemToRepair,
                                     bool pinItemToRepair) {
  // Both are set: `_itemToRepair` serves a page without a list, `_pendingSelection` the next
  // refresh of a list.
  _itemToRepair = _pendingSelection = itemToRepair;
  _pinnedItem = pinItemToRepair ? itemToRepair : nullptr;
  // Must precede the refresh, because Filter asks the new hammer what it can mend.
  SetHammer(std::move(repairHammer));
  if (Object().ActiveInTree()) RefreshItemsToRepair(ListedCategory());
  // Must precede UpdateSelectedItemUI, which looks at this list to tell whether there are hammers
  // to choose from.
  ListHammers();
  UpdateSelectedItemUI();
  FocusNextStep();
}

void Window_RepairHammer::InternalBack() {
  if (!_selectHammerOverlay->ActiveSelf()) {
    KorvaneWindow::InternalBack();
    return;
  }
  HideSelectionOverlay().Detach();
}

// A pin overrides the hammer's limit but not the damage test, so a pinned piece leaves the list
// once it is whole.
bool Window_RepairHammer::Filter(const IInventoryItem& item) const {
  const auto data = item.Data<EquipmentData>();
  const bool mendable =
      data && (data->ItemCategory().Is(ItemCategory::Weapon) || data->ItemCategory().Is(ItemCategory::Armour));
  return mendable && IsDamaged(item) && (CanRepairNow(item) || IsPinned(item));
}

// Without a hammer the answer is yes, so the list offers all damaged weapons and armour before one
// is chosen.
bool Window_RepairHammer::CanRepairNow(const IInventoryItem& item) const {
  return !_repairHammerData || _repairHammerData->CanRepair(item);
}

// Pieces are compared by Guid, not by object. An empty Guid matches nothing, or pieces without one
// would all count as pinned.
bool Window_RepairHammer::IsPinned(const IInventoryItem& item) const {
  return _pinnedItem && !item.Guid().empty() && item.Guid() == _pinnedItem->Guid();
}

// The list recycles its cells, so it is filled when the call returns and no two refreshes can overlap.
void Window_RepairHammer::RefreshItemsToRepair(ItemCategory category) {
  if (!_scroll) return;
  // The pending piece is used once; later refreshes try to keep the current selection.
  const auto first = _pendingSelection ? std::exchange(_pendingSelection, nullptr) : _scroll->SelectedItem();
  _scroll->Initialize(category, {this, [this](IInventoryItem& item) { return Filter(item); }}, first).Detach();
}

ItemCategory Window_RepairHammer::ListedCategory() const {
  return _scroll ? _scroll->ItemCategory.value_or(ItemCategory::Any) : ItemCategory::Any;
}

Ptr<IInventoryItem> Window_RepairHammer::SelectedItem() const {
  return _scroll ? _scroll->SelectedItem() : _itemToRepair;
}

void Window_RepairHammer::Strike() {
  const auto item = SelectedItem();
  if (!_repairHammerData || !item) return;
  // Unpinned before the test below, so that a piece this hammer can mend no further leaves the
  // list.
  _pinnedItem = nullptr;
  _repairHammerData->Repair(*item);
  // A piece that can take another blow stays selected, so the button can be pressed repeatedly.
  if (_scroll && !Filter(*item)) {
    _pendingSelection = PickNextToRepair();
    RefreshItemsToRepair(ListedCategory());
  }
  UpdateSelectedItemUI();
  FocusNextStep();
}

// Runs before the refresh, so the list still contains the piece just struck; Filter passes over
// it.
Ptr<IInventoryItem> Window_RepairHammer::PickNextToRepair() const {
  for (auto& listed : _scroll->CurrentItems())
    if (Filter(*listed->Item)) return listed->Item;
  return nullptr;
}

void Window_RepairHammer::UpdateSelectedItemUI() {
  const auto item = SelectedItem();
  const bool needsMending = item && IsDamaged(*item);
  // A hammer whose count has dropped to 0 is still held in `_hammer`, but is treated as none.
  const bool hasHammer = _repairHammerData && CountOf(_hammer) > 0;
  // CanRepairNow is true without a hammer, so this needs `hasHammer` as well.
  const bool atCap = hasHammer && item && !CanRepairNow(*item);
  const bool hasOthers = !_selectHammerScroll->CurrentItems().empty();
  Show(_noSelectedItem, !needsMending);
  // For a damaged piece, one of three cases applies: the hammer can mend it and the button shows,
  // the hammer is at its limit and the tooltip says so, or there is no hammer and the player is
  // told to select one or that there are none.
  Show(_buttonsHolder, needsMending && hasHammer && !atCap);
  Show(_repairLimitReachedTooltip, needsMending && atCap);
  Show(_noHammersCount, item && !hasHammer && !hasOthers);
  Show(_selectHammerTooltip, needsMending && !hasHammer && hasOthers);

  if (_selectedPresenter) {
    _selectedPresenter->Object().SetActive(bool(item));
    if (item) _selectedPresenter->Present(Make<UIInventoryItemAdapter>(item));
  }
  _preview->Show(item, _repairHammerData);
}

void Window_RepairHammer::SetHammer(Ptr<IInventoryItem> hammer) {
  _hammer = std::move(hammer);
  _repairHammerData = _hammer ? _hammer->Data<IRepairHammerData>() : nullptr;
  // Ends the watch on the previous hammer's count, also when the new one is null or has no count.
  _hammerCount = nullptr;
  if (_hammer && _hammer->Count())
    _hammerCount = _hammer->Count()->ValueChanged.Subscribe(this, [this](const auto&) {
      ListHammers();  // otherwise a hammer that has just broken would still be offered
      UpdateSelectedItemUI();
    });
  PresentHammer();
}

// Shows how many such hammers there are, and the control that drops the one in use.
void Window_RepairHammer::PresentHammer() {
  Ptr<IInventoryItem> shown = _hammer;
  if (auto stored = _hammer.As<StoreItemAsInventoryItem>()) {
    // The cell gets a view of the stored item whose selected count is set to 1.
    shown = StoreItemAsInventoryItem::GetOrCreate(&stored->Item(), true);
    *shown->SelectedCount() = 1;
  }
  const auto adapter = Make<UIInventoryItemAdapter>(shown);
  // Without a hammer there is nothing to drop, so the empty cell isn't marked as selected.
  adapter->MultiSelectionEnabled = bool(shown);
  adapter->IsSelected = bool(shown);
  _hammerPresenter->Present(adapter, {this, [this](const auto&) { HammerClicked(); }},
                            {this, [this](const auto&) { DropHammer(); }});
}

void Window_RepairHammer::DropHammer() {
  _pinnedItem = nullptr;
  SetHammer(nullptr);
  // With the hammer gone, pieces that it couldn't mend come back into the list.
  RefreshItemsToRepair(ListedCategory());
  UpdateSelectedItemUI();
  FocusNextStep();
}

void Window_RepairHammer::ListHammers() {
  auto isHammer = [](IInventoryItem& item) { return item.Data<IRepairHammerData>() && CountOf(&item) > 0; };
  _selectHammerScroll->Initialize(ItemCategory::Any, isHammer).Detach();
}

void Window_RepairHammer::OfferHammer(Ptr<IInventoryItem> hammer) {
  auto choose = [this](Ptr<IInventoryItem> chosen) {
    // The piece isn't pinned this time, so it drops out of the list if the chosen hammer can't
    // mend it.
    Initialize(chosen, _itemToRepair, false);
    HideSelectionOverlay().Detach();
  };
  _hummerDetails->Initialize(std::move(hammer),
                             std::vector<ContextButton>{{ContextButtonType::Neutral, "Select", {this, choose}}});
}

void Window_RepairHammer::HammerClicked() {
  // The overlay has to be active before FocusNextStep, which otherwise focuses a control on the
  // bench.
  SetOverlayShown(true);
  ListHammers();
  OfferHammer(_selectHammerScroll->SelectedItem());
  FocusNextStep();
  // As a page, this window lies inside another one, so the topmost window runs the animation if it
  // is of the right type.
  const auto host = WindowManager::ActiveWindows.Topmost().As<KorvaneWindow>();  // blocked until the list has appeared
  (host ? *host : *this).EnterAnimations(*_selectHammerOverlay).Detach();
}

Task<> Window_RepairHammer::HideSelectionOverlay() {
  co_await ExitAnimations(*_selectHammerOverlay);
  // Deactivated after the exit animation, and before FocusNextStep, which would otherwise still
  // choose a hammer cell.
  SetOverlayShown(false);
  FocusNextStep();
}

// Shows or hides the list of hammers. Keys and gamepads must not reach the controls below it.
void Window_RepairHammer::SetOverlayShown(bool shown) {
  _selectHammerOverlay->SetActive(shown);
  _bench->SetInteractable(!shown);
}

// While hammers are listed, focuses the selected one, or "Back" if there is none. Otherwise focuses the button that
// repairs, or the cell that opens the list if that button is hidden.
void Window_RepairHammer::FocusNextStep() {
  SceneObject* next = _buttonsHolder->ActiveSelf() ? &_repair->Object() : &_hammerPresenter->Object();
  if (_selectHammerOverlay->ActiveSelf()) next = _selectHammerScroll->SelectedCell();
  if (!next && _cancelChoice) next = &_cancelChoice->Object();
  // An inactive page must not take the focus from the window that is in use.
  if (Object().ActiveInTree()) WindowFocus::Offer(next);
}

void Window_RepairHammer::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  // The list and its tabs are optional: a page has none, which is why the methods above test
  // `_scroll`.
  f("itemsToRepair", _scroll);
  f("toggles", _toggles);
  f("bench", _bench, Fill::Required);
  f("preview", _preview, Fill::Child);
  f("repair", _repair, Fill::Required);
  f("strikeHolder", _buttonsHolder, Fill::Required);
  f("selectedPresenter", _selectedPresenter);
  f("hammerPresenter", _hammerPresenter, Fill::Required);
  f("selectHammerOverlay", _selectHammerOverlay, Fill::Required);
  f("selectHammerScroll", _selectHammerScroll, Fill::Required);
  f("hummerDetails", _hummerDetails, Fill::Child);
  f("cancelChoice", _cancelChoice);
  f("noHammersCount", _noHammersCount, Fill::Required);
  f("noSelectedItem", _noSelectedItem, Fill::Required);
  f("selectHammerTooltip", _selectHammerTooltip);
  f("repairLimitReachedTooltip", _repairLimitReachedTooltip);
}
