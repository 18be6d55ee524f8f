// The bag's mode in which many items are picked and taken apart at once.
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/alerts/full_bag_alerts.hpp"
#include "game/ui/windows/items/filters/item_filter_bar.hpp"
#include "game/ui/windows/items/inventory/salvage_rules.hpp"
#include "game/ui/windows/items/inventory/window_inventory.hpp"
#include "game/ui/windows/items/inventory/window_salvage_rare_item_confirmation.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"

using namespace SalvageRules;

void Window_Inventory::EnterSalvage() {
  UIInventoryFullAlert::MarkSeen();
  // Items that fail this stay in the list but can't be picked.
  _scroll->ItemInteractionValidator = [](UIInventoryItemAdapter& adapter) {
    return ValidateSalvageInteractable(*adapter.Item);
  };
  _scroll->CanDeselect = true;
  _scroll->SetSelected(nullptr);
  // Comes before InitializeScroll, which reads this flag to choose the salvage branch.
  _scroll->SetMultiSelection(true);
  _normalMode->SetActive(false);
  _salvageMode->SetActive(true);
  EnterAnimations(*_salvageMode).Detach();
  _salvageFilter->Clear();
  InitializeScroll(Category());
}

void Window_Inventory::InitializeSalvageScroll(ItemCategory category, Ptr<IInventoryItem> initialSelection) {
  _salvageFilter->Initialize(category,
                             {this, [this, category] { return _scroll->ItemsOf(category, &IsSalvageFilterItem); }});
  auto passes = [this](IInventoryItem& item) {
    // Without an active filter everything is listed, even what can't be salvaged. An active one
    // hides whatever isn't equipment before it asks the bar for a match.
    return !_salvageFilter->IsActive() || (IsSalvageFilterItem(item) && _salvageFilter->Matches(item));
  };
  _scroll->Initialize(category, {this, passes}, initialSelection).Detach();
  // Replaces whatever initialSelection chose. Since the task above isn't awaited, the list must
  // have its new items before that task first suspends.
  SelectShownForSalvage();
}

// Starts each refill with a fresh selection. Of five items shown by an active filter, one rare and
// one worn, three are picked; without an active filter none is, and the apply button goes off.
void Window_Inventory::SelectShownForSalvage() {
  std::vector<UIInventoryScroll::Adapter> picked;
  for (auto& adapter : _scroll->CurrentItems())
    if (_salvageFilter->IsActive() && CanAutoSalvage(*adapter->Item)) picked.push_back(adapter);
  _scroll->SetSelection(std::move(picked));
  ShowDetails(nullptr);
  UpdateSalvageInfo();
}

void Window_Inventory::UpdateSalvageInfo() {
  // Selection changes schedule this call, so it may come when the mode is over.
  if (!IsSalvaging()) return;
  const int count = int(_scroll->Selection().size());
  _selectedToSalvage->Subscribe(LocString("Master", "Selected to salvage", count));
  _salvageApply->SetInteractable(count > 0);
}

Task<> Window_Inventory::ApplySalvage() {
  // Copied before the question is asked: what gets salvaged is the selection as it was at the
  // press.
  UIInventoryScroll::Items items, valuable;
  for (auto& adapter : _scroll->Selection()) {
    items.push_back(adapter->Item);
    if (IsValuable(*adapter->Item)) valuable.push_back(adapter->Item);
  }
  if (!valuable.empty()) {
    const auto question = co_await WindowManager::OpenWindowAsync(WindowOf<Window_SalvageRareItemConfirmation>);
    question->Initialize(valuable);
    // A refusal leaves the mode and the selection as they are.
    if (!co_await question->WaitForResult()) co_return;
  }
  Facade::Player->Equipment().Salvage(items);
  co_await CancelSalvage();
}

Task<> Window_Inventory::CancelSalvage() {
  // The bar stays active until the exit animation ends, so the button goes off first.
  _salvageApply->SetInteractable(false);
  _scroll->ItemInteractionValidator = nullptr;
  _scroll->SetMultiSelection(false);
  _scroll->CanDeselect = false;
  // Multi-selection is off by now, so this refills the list with the normal filter.
  InitializeScroll(Category());
  co_await ExitAnimations(*_salvageMode);
  _salvageMode->SetActive(false);
  _normalMode->SetActive(true);
  ShowDetails(_scroll->SelectedItem());  // again, since in the salvage mode the panel has no buttons
}
