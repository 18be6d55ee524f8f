/*
 * Joins the category tabs, the filter bars, the item list and the details panel. A change of tab
 * or filter goes through InitializeScroll, which refills the list for the current mode; a change
 * of selection goes through ShowDetails, which fills the panel and takes its actions from
 * GetButtonsFor. The list itself holds the shared state: Category and IsSalvaging read its
 * category and its multi-selection. Equipping waits for another window, so the bag may be closed
 * by the time it goes on.
 */
#include "game/ui/windows/items/inventory/window_inventory.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/items/equipment/window_equip_quick_slots.hpp"
#include "game/ui/windows/items/filters/item_filter_bar.hpp"
#include "game/ui/windows/items/filters/item_ui_category_toggle.hpp"
#include "game/ui/windows/items/inventory/window_inventory_popup.hpp"
#include "game/ui/windows/items/item_actions.hpp"
#include "game/ui/windows/items/item_flags.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"

REGISTER_TYPE(Window_Inventory);

void Window_Inventory::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("details", _details, Fill::Child);
  f("scroll", _scroll, Fill::Child);
  f("toggles", _toggles, Fill::Child);
  f("itemFilter", _itemFilter, Fill::Required);
  f("salvageFilter", _salvageFilter, Fill::Required);
  f("normalMode", _normalMode, Fill::Required);
  f("salvageMode", _salvageMode, Fill::Required);
  f("salvageModeEnter", _salvageModeEnter, Fill::Required);
  f("salvageApply", _salvageApply, Fill::Required);
  f("salvageCancel", _salvageCancel, Fill::Required);
  f("marks", _marks, Fill::Required);
  f("selectedToSalvage", _selectedToSalvage, Fill::Required);
  f("nothingSelected", _nothingSelected, Fill::Required);
  f("salvageHint", _salvageHint, Fill::Required);
  f("deequipSfx", _deequipSfxRef);
  f("repairSfx", _repairSfxRef);
}

void Window_Inventory::OnCreated() {
  KorvaneWindow::OnCreated();
  _salvageMode->SetActive(false);
  for (auto tab : _toggles)
    tab->Toggle().Changed.Add(this, [this, tab](bool isOn) {
      // The tab that goes off reports a change too; only the one that goes on sets the category.
      if (isOn) ShowCategory(tab->Category());
    });
  _scroll->SelectedChanged.Add(this, [this](const UIInventoryScroll::Adapter&) {
    Scheduler::Schedule(this, &Window_Inventory::UpdateSalvageInfo);
    ShowDetails(_scroll->SelectedItem());
  });
  // The selected item is handed back, so that it can stay selected when the list is refilled. The
  // salvage filter passes none, since SelectShownForSalvage makes a new selection anyway.
  _itemFilter->Changed.Add(this, [this] { InitializeScroll(Category(), _scroll->SelectedItem()); });
  _salvageFilter->Changed.Add(this, [this] { InitializeScroll(Category()); });
  // Only the bar of the current mode follows changes of the inventory.
  _scroll->FollowedInventory.Add(this, [this] { (IsSalvaging() ? _salvageFilter : _itemFilter)->Refresh(); });
  _salvageModeEnter->Clicked.Add(this, &Window_Inventory::EnterSalvage);
  _salvageApply->Clicked.Add(this, &Window_Inventory::ApplySalvage);
  _salvageCancel->Clicked.Add(this, &Window_Inventory::CancelSalvage);
  _marks->Clicked.Add([] { WindowManager::OpenWindowAsync(WindowOf<Window_InventoryPopup>).Detach(); });
  InitializeScroll(ItemCategory::Any);
}

void Window_Inventory::InternalBack() {
  if (_salvageMode->ActiveSelf())
    CancelSalvage().Detach();
  else
    KorvaneWindow::InternalBack();
}

// True from EnterSalvage until CancelSalvage turns multi-selection off. _salvageMode stays active
// longer, until the exit animation ends, so the two tests differ in between: the list already
// works as usual, while GetButtonsFor still returns nothing.
bool Window_Inventory::IsSalvaging() const { return _scroll->MultiSelection(); }

ItemCategory Window_Inventory::Category() const { return _scroll->ItemCategory.value_or(ItemCategory::Any); }

// Clears both filters, so that a choice made for one category doesn't hide items of the next.
void Window_Inventory::ShowCategory(ItemCategory category) {
  _itemFilter->Clear();
  _salvageFilter->Clear();
  InitializeScroll(category);
}

void Window_Inventory::InitializeScroll(ItemCategory category, Ptr<IInventoryItem> initialSelection) {
  if (IsSalvaging()) {
    InitializeSalvageScroll(category, initialSelection);
    return;
  }
  // The bar's source is the whole category, unfiltered; the list gets only what matches.
  _itemFilter->Initialize(category, {this, [this, category] { return _scroll->ItemsOf(category); }});
  const UIInventoryScroll::Filter passes{this, [this](IInventoryItem& item) { return _itemFilter->Matches(item); }};
  _scroll->Initialize(category, passes, initialSelection).Detach();
}

void Window_Inventory::ShowDetails(Ptr<IInventoryItem> item) {
  // At most one of these hints shows, and neither while there is an item to show.
  _nothingSelected->SetActive(!item && !IsSalvaging());
  _salvageHint->SetActive(!item && IsSalvaging());
  _details->Initialize(item, UIItemDetails::ButtonSource{this, [this, item] { return GetButtonsFor(item); }});
}

std::vector<ContextButton> Window_Inventory::GetButtonsFor(Ptr<IInventoryItem> item) {
  using enum ContextButtonType;
  using Item = Ptr<IInventoryItem>;
  std::vector<ContextButton> buttons;
  if (!item || _salvageMode->ActiveSelf()) return buttons;

  const bool isEquipment = bool(item->Data<EquipmentData>());
  if (isEquipment) {
    const bool isLocked = ItemFlags::IsLocked(*item);
    // Writes the opposite of the state that the button was made for, rather than toggling: "Item
    // Lock" writes true however often it is pressed. An item without the flag is left alone.
    auto switchLock = [isLocked](Item shown) {
      if (const auto lock = shown->IsLockedInTheInventory()) *lock = !isLocked;
    };
    buttons.push_back(
        {Neutral, "Details", {this, [this](Item shown) { return ItemActions::OpenDetails(shown, _details); }}});
    buttons.push_back({Neutral, isLocked ? "Item Unlock" : "Item Lock", {this, switchLock}});
  }
  if (ItemActions::OffersRewardedRepair(*item))
    buttons.push_back({RewardedAd, "Repair", {this, &Window_Inventory::Repair}});
  if (const auto provider = item->Data<IContextButtonProvider>())
    for (auto& button : provider->ContextItems()) buttons.push_back(button);
  // These come last because the order matters to ItemListFocus: it leads a press on a cell to the
  // panel's last button.
  if (ItemFlags::IsEquipped(*item))
    buttons.push_back(
        {Negative, "Deequip", {this, [this](Item worn) { return ItemActions::TakeOff(worn, _deequipSfxRef); }}});
  else if (isEquipment)
    buttons.push_back({Main, "Equip", {this, &Window_Inventory::Equip}});
  return buttons;
}

void Window_Inventory::Repair(Ptr<IInventoryItem> item) {
  ItemActions::Repair(*item, _repairSfxRef);
  const std::string itemName = ItemActions::NameForAnalytics(*item);
  FirebaseAnalyticsProvider::Send("RepairInventory_Rewarded", {{"itemName", itemName}});
  FirebaseAnalyticsProvider::SendRewardedWatched("RepairInventory", itemName);
}

Task<> Window_Inventory::Equip(Ptr<IInventoryItem> item) {
  const auto slots = co_await WindowManager::OpenOrBringToFrontWindowAsync(WindowOf<Window_EquipQuickSlots>);
  slots->Initialize(item);
  co_await slots->WaitForClosed();
  // The wait can outlast the bag, and its members must not be touched once it is gone.
  if (!Alive() || IsClosingOrClosed()) co_return;
  // Equipping leaves the selection as it was, so the panel is refilled by hand to get buttons for
  // the item's new state.
  ShowDetails(_scroll->SelectedItem());
  // Moves the focus to the list: the same button is "Take off" by now, so a second press would undo the first.
  if (SceneObject* cell = _scroll->SelectedCell()) WindowFocus::Offer(cell);
}
