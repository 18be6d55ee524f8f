/*
 * Lists a merchant's stock by category and sells the selected item. The stock is copied from the
 * merchant into the window, and the scroll reads that copy whenever it is initialized; a restock,
 * whether timed or early, replaces the copy and lists it again. Selecting an item fills the
 * details, whose button starts the purchase.
 */
#include "game/ui/windows/shop/window_shop.hpp"

#include <algorithm>

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/economy/merchants/merchant_data.hpp"
#include "game/economy/offers/schema_interest_offer.hpp"
#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/items/filters/item_ui_category_toggle.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"
#include "game/ui/windows/shop/stock_purchase.hpp"
#include "game/ui/windows/shop/ui_updates_timer.hpp"

REGISTER_TYPE(Window_Shop);

void Window_Shop::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("details", _details, Fill::Child);
  f("scroll", _scroll, Fill::Child);
  f("toggles", _toggles, Fill::Child);
  f("title", _title, Fill::Required);
  f("updatesTimer", _updatesTimer, Fill::Child);
  f("purchaseSfx", _purchaseSfx);
}

void Window_Shop::OnCreated() {
  KorvaneWindow::OnCreated();
  _scroll->ItemsDatabase = {this, [this] { return _stock; }};
  _scroll->SelectedChanged.Add(this, [this](const auto&) {
    ShowSelected();
    TellOffersOfInterest();
  });
  for (auto tab : _toggles)
    tab->Toggle().Changed.Add(this, [this, tab](bool isOn) {
      if (isOn) _scroll->Initialize(tab->Category()).Detach();
    });
  // The first list is made on opening, from the stock that Initialize has taken by then.
  Opening.Add(this, [this](WindowBase&) { _scroll->Initialize(ItemCategory::Any).Detach(); });
  _updatesTimer->Expired.Add(this, &Window_Shop::RebuildItems);
  _updatesTimer->Refreshed.Add(this, &Window_Shop::RebuildItems);
}

void Window_Shop::Initialize(const LocString& title, Ptr<MerchantData> data) {
  _data = std::move(data);
  _title->Subscribe(title);
  // The stock is taken before the timer starts, because the timer can raise Expired at once if the
  // merchant is already due.
  TakeStock();
  _updatesTimer->Initialize(_data, "Restock-n/m");
  FirebaseAnalyticsProvider::Send(fmt::format("Merchant_Open_{}", StringExtension::LastUnderscore(_data->AssetName())));
}

void Window_Shop::TakeStock() {
  const auto offers = _data->ItemsToSell();
  _stock.assign(offers.begin(), offers.end());
  UpdateToggles();
}

// The player stays in his tab, unless the new stock has nothing for it.
void Window_Shop::RebuildItems() {
  TakeStock();
  // A tab hidden by the new stock is switched off, so that it doesn't count as the current one
  // below.
  for (auto tab : _toggles)
    if (!tab->Object().ActiveSelf()) tab->Toggle().SetOn(false);
  const bool hasTab = std::ranges::any_of(_toggles, [](auto& tab) { return tab->Toggle().IsOn(); });
  if (hasTab)
    _scroll->Initialize(_scroll->ItemCategory.value_or(ItemCategory::Any)).Detach();
  else
    _toggles.front()->Toggle().SetOn(true);
}

// Shows a tab only if something in the stock belongs to its category. Items without data fit no
// tab, and an empty stock hides them all.
void Window_Shop::UpdateToggles() {
  for (auto tab : _toggles) {
    const auto fits = [&](auto& item) { return item->Data() && item->Data()->ItemCategory().Is(tab->Category()); };
    tab->Object().SetActive(std::ranges::any_of(_stock, fits));
  }
}

void Window_Shop::ShowSelected() {
  const auto item = _scroll->SelectedItem();
  // The buttons come from a callback bound to this item, so they can be worked out again for it
  // when the details ask.
  _details->Initialize(item, UIItemDetails::ButtonSource{this, [this, item] { return GetButtonsFor(item); }});
}

// Called on a change of selection but not from ShowSelected, which also runs after a purchase and
// would count the same look twice.
void Window_Shop::TellOffersOfInterest() const {
  const auto item = _scroll->SelectedItem();
  const auto schema = item ? item->Data<CraftingSchemaData>() : nullptr;
  if (schema) SchemaInterestDonatePackOffer::NotifyMerchantSchemaClicked(*schema);
}

std::vector<ContextButton> Window_Shop::GetButtonsFor(Ptr<IInventoryItem> item) {
  const auto offer = item ? item.As<MerchantItemToSellAsInventoryItem>() : nullptr;
  // With nothing selected, or when not even one can be bought, the details get no button.
  if (!offer || !offer->CanBuy(1)) return {};
  return {{ContextButtonType::Neutral, "Purchase", {this, [offer](Window_Shop& self, const auto&) {
                                                      return self.Purchase(offer);
                                                    }}}};
}

Task<> Window_Shop::Purchase(Ptr<MerchantItemToSellAsInventoryItem> offer) {
  // A second press during a running purchase ends here. The guard below is created after this
  // check, so the rejected call doesn't clear the flag of the first.
  if (std::exchange(_isBuying, true)) co_return;
  const Finally done{[&] { _isBuying = false; }};
  const auto received = co_await StockPurchase::Make(offer, _purchaseSfx, _data);
  // An empty list means that nothing was bought, so there is nothing to report or redraw.
  if (received.empty()) co_return;
  FirebaseAnalyticsProvider::Send(fmt::format("Merchant_Buy_{}", StringExtension::LastUnderscore(_data->AssetName())),
                                  {{"itemName", offer->Data()->AssetName()}});
  // The stock left may no longer allow a purchase, so the details and their button are built
  // again, provided the window still exists.
  if (Alive()) ShowSelected();
}
