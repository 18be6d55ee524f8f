/*
 * Lets the hero pick items from his bag and sell them together to a merchant with limited gold and
 * storage. The scroll's selection is the shared state: clicks and the star buttons change it, and
 * Refresh derives the totals, hints, star buttons and capacity preview from it. Sell takes the
 * selected items, pays at most the merchant's gold, and lists the bag again. Initialize must
 * supply the merchant before Refresh, List or Sell can run.
 */
#include "game/ui/windows/shop/window_shop_selling.hpp"

#include <algorithm>

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/economy/merchants/merchant_data_sell.hpp"
#include "game/economy/shop/price_presenter.hpp"
#include "game/items/inventory/errand_mark.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/kit/widgets/multi_toggle.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/items/filters/item_ui_category_toggle.hpp"
#include "game/ui/windows/items/item_flags.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"
#include "game/ui/windows/shop/merchant_storage_capacity_indicator.hpp"
#include "game/ui/windows/shop/ui_updates_timer.hpp"
#include "game/ui/windows/shop/window_shop_selling_item_presenter.hpp"

REGISTER_TYPE(Window_ShopSelling);

static CurrencyAmount InGold(int amount) { return {CurrencyType::Gold, amount}; }

// The rule for what may enter the selection, used by the list for clicks and by the star buttons.
// Sell doesn't ask again, so a new way to select items has to apply it too.
static bool CanBeSold(const IInventoryItem& item) {
  return !ItemFlags::IsEquipped(item) && !ItemFlags::IsLocked(item) && !item.IsCorrupted() &&
         !ItemFlags::IsCursed(item) && !IsPromised(item);
}

static int SelectedCountOf(const UIInventoryItemAdapter& adapter) {
  const auto selected = adapter.Item->SelectedCount();
  // Items without a selectable count don't stack and count as one.
  return selected ? selected->Value() : 1;
}

void Window_ShopSelling::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("details", _details, Fill::Child);
  f("scroll", _scroll, Fill::Child);
  f("toggles", _toggles, Fill::Child);
  f("storageIndicator", _storageIndicator, Fill::Child);
  f("updatesTimer", _updatesTimer, Fill::Child);
  f("sell", _sell, Fill::Required);
  f("sellHint", _sellHint, Fill::Required);
  f("totalGoldToReceive", _totalGoldToReceive, Fill::Required);
  f("startSelect1", _starSelect[0], Fill::Required);
  f("startSelect2", _starSelect[1], Fill::Required);
  f("startSelect3", _starSelect[2], Fill::Required);
  f("availableGold", _availableGold, Fill::Required);
  f("selectedMoreItemsThanAvailable", _selectedMoreItemsThanAvailable, Fill::Required);
  f("selectedMoreItemsThanAvailableLabel", _selectedMoreItemsThanAvailableLabel, Fill::Required);
  f("loseGoldIndicator", _loseGoldIndicator, Fill::Required);
  f("noMoreGoldHint", _noMoreGoldHint, Fill::Required);
}

void Window_ShopSelling::OnCreated() {
  KorvaneWindow::OnCreated();
  for (int stars = 1; stars <= int(_starSelect.size()); ++stars) {
    // Stars count from 1 and the array from 0, so the button for 2 stars is at index 1.
    MultiToggle& toggle = *_starSelect[size_t(stars - 1)];
    toggle.WantsOn.Add(this, [this, stars] { SelectStars(stars, true); });
    toggle.WantsOff.Add(this, [this, stars] { SelectStars(stars, false); });
  }
  _scroll->SetMultiSelection(true);
  _scroll->SupportsSelectCount = true;
  _scroll->CanDeselect = true;
  _scroll->NonInteractableLast = true;
  _scroll->ItemInteractionValidator = [](UIInventoryItemAdapter& adapter) { return CanBeSold(*adapter.Item); };
  _scroll->ItemBinding.Add(this, [this](IInventoryItemPresenter& cell) {
    // Only cells of the selling kind can show a price; others are left as they are.
    if (auto* priced = As<Window_ShopSellingItemPresenter>(&cell))
      priced->SetPrice(_data->GetSellPriceFor(cell.Item()));
  });
  _scroll->SelectedChanged.Add(this, [this](const auto&) { Scheduler::Schedule(this, &Window_ShopSelling::Refresh); });
  _scroll->Clicked.Add(this, [this](const auto&) { Scheduler::Schedule(this, &Window_ShopSelling::Refresh); });

  for (auto tab : _toggles)
    tab->Toggle().Changed.Add(this, [this, tab](bool isOn) {
      if (isOn) List(tab->Category());
    });
  Opening.Add(this, [this](WindowBase&) {
    if (_data) List(ItemCategory::Any);
  });
  Closing.Add(this, [this](WindowBase&) {
    // The preview lives in the merchant's cache, which outlasts the window, so it is cleared on
    // closing.
    if (_data) _data->MerchantCache().PreviewExtraUsedCapacity = 0;
  });
  _updatesTimer->Refreshed.Add(this, &Window_ShopSelling::RebuildAfterRefresh);
  _updatesTimer->Expired.Add(this, [this] {
    // The timer only announces that the time is up. The merchant has to be updated before the
    // list, which filters by its data, is built again.
    _data->UpdateTimer();
    RebuildAfterRefresh();
  });
  _sell->Clicked.Add(this, &Window_ShopSelling::Sell);
}

void Window_ShopSelling::Initialize(Ptr<MerchantDataSell> data) {
  _data = std::move(data);
  // The merchant is brought up to date first, because the indicator, the timer and Refresh all
  // read from it.
  _data->UpdateTimer();
  _storageIndicator->Initialize(_data);
  _updatesTimer->Initialize(_data, "Refresh-n/m");
  Refresh();
}

// Each list begins with nothing selected.
void Window_ShopSelling::List(ItemCategory category) {
  _scroll->SetSelected(nullptr);
  _scroll->SetSelection({});
  _scroll->Initialize(category, {this, [this](IInventoryItem& item) { return _data->FilterItems(item); }}).Detach();
  // Shows the totals and hints of the now empty selection at once.
  Refresh();
}

void Window_ShopSelling::RebuildAfterRefresh() { List(_scroll->ItemCategory.value_or(ItemCategory::Any)); }

// Adds up unit price times selected count, before the merchant's gold limits it: 5 potions at 12
// and a sword at 40 make 100.
int Window_ShopSelling::TotalGold() const {
  int gold = 0;
  for (auto& picked : _scroll->Selection()) gold += _data->GetSellPriceFor(picked->Item) * SelectedCountOf(*picked);
  return gold;
}

void Window_ShopSelling::Refresh() {
  const int selected = int(_scroll->Selection().size());
  _details->Initialize(_scroll->SelectedItem());
  // Capacity is counted in selected entries, not units: a stack of 20 takes one place.
  _data->MerchantCache().PreviewExtraUsedCapacity = selected;
  _availableGold->Present(InGold(_data->AvailableGold()), false);
  _totalGoldToReceive->Present(InGold(std::min(TotalGold(), _data->AvailableGold())), false);
  ShowWhatIsPossible(selected);
  ShowStarToggles();
}

// Picks one of three outcomes for a selection: it can be sold, the merchant has no gold, or he
// lacks room. With room for 5 and no gold, 3 entries show the gold hint and 6 show the storage
// hint. With nothing selected, none of them shows.
void Window_ShopSelling::ShowWhatIsPossible(int selected) {
  const int room = _data->AvailableItemsCount(), gold = _data->AvailableGold();
  const bool fits = selected > 0 && selected <= room, canSell = fits && gold > 0;
  _sellHint->SetActive(!_scroll->SelectedItem());  // the details of a deselected item may still be shown
  _sell->Object().SetActive(canSell);
  _totalGoldToReceive->Object().SetActive(canSell);
  _noMoreGoldHint->SetActive(fits && !canSell);
  // A sale worth more than the merchant has is allowed: 80 of goods against 50 gold shows this
  // warning and brings in 50.
  _loseGoldIndicator->SetActive(canSell && gold < TotalGold());
  _selectedMoreItemsThanAvailable->SetActive(selected > 0 && !fits);
  _selectedMoreItemsThanAvailableLabel->Subscribe(
      MasterText("sell no available storage", fmt::format("{}/{}", selected, room)));
}

// Whether the button that selects all items with this many stars includes this item.
static bool HasStars(const UIInventoryItemAdapter& adapter, int stars) {
  // Errand items can still be sold by hand, but a star button leaves them out, so they aren't
  // swept up with the rest.
  return ItemFlags::StarsOf(*adapter.Item) == stars && CanBeSold(*adapter.Item) && !IsForErrand(*adapter.Item);
}

int Window_ShopSelling::CountStars(const std::vector<Adapter>& items, int stars) const {
  return int(std::ranges::count_if(items, [&](auto& adapter) { return HasStars(*adapter, stars); }));
}

void Window_ShopSelling::ShowStarToggles() {
  for (int stars = 1; stars <= int(_starSelect.size()); ++stars) {
    // Both counts use the same test, so items the button skips can't keep it from showing On.
    const int selected = CountStars(_scroll->Selection(), stars), listed = CountStars(_scroll->CurrentItems(), stars);
    const auto some = selected == listed ? MultiToggle::States::On : MultiToggle::States::Mixed;
    // With 2 of 5 selected the button is Mixed, with 5 of 5 On. The test for 0 is needed because a
    // list without such items would compare 0 with 0 and show On.
    _starSelect[size_t(stars - 1)]->SetState(selected > 0 ? some : MultiToggle::States::Off);
  }
}

// Stacks that aren't selected yet are selected as a whole.
void Window_ShopSelling::SelectStars(int stars, bool select) {
  // Starts from the present selection, so items with other star counts stay selected.
  std::vector<Adapter> selection = _scroll->Selection();
  if (!select) std::erase_if(selection, [&](auto& adapter) { return HasStars(*adapter, stars); });
  for (auto& adapter : _scroll->CurrentItems()) {
    const bool isPicked = std::ranges::any_of(selection, [&](auto& picked) { return picked->Equals(*adapter); });
    // When deselecting, the work is already done above and the loop adds nothing. An item already
    // picked is skipped, which keeps the player's own count: 5 chosen from a stack of 20 stay 5.
    if (!select || isPicked || !HasStars(*adapter, stars)) continue;
    if (const auto count = adapter->Item->SelectedCount()) *count = adapter->Item->Count()->Value();
    selection.push_back(adapter);
  }
  _scroll->SetSelection(std::move(selection));
}

// The items are taken and the gold is given in this frame, whatever happens to the window that shows the gold.
void Window_ShopSelling::Sell() {
  // A copy is needed because the rebuild at the end clears the selection.
  const std::vector<Adapter> sold = _scroll->Selection();
  // Worked out before anything is removed, since it depends on the selected counts and on the
  // merchant's gold.
  const int gold = std::min(TotalGold(), _data->AvailableGold());
  // Repeats the conditions under which the button is shown, because the selection or the merchant
  // may have changed since the last Refresh.
  if (sold.empty() || int(sold.size()) > _data->AvailableItemsCount() || gold <= 0) return;

  Inventory& bag = Facade::Storage->CurrentCharacterStorage().Inventory;
  for (auto& adapter : sold) InventoryExtensions::RemoveConcreteItems(bag, *adapter->Item);
  // The merchant is charged the same capped sum that the hero receives, and one place per entry,
  // the unit in which the room was checked.
  _data->UpdateStorage(int(sold.size()), gold);
  // The confirmation isn't awaited, so the list is rebuilt without the sold items while it may
  // still be open.
  Facade::RewardsReceiver->ReceiveWithConfirmationWindow(std::vector{Reward(InGold(gold))}).Detach();
  RebuildAfterRefresh();
}
