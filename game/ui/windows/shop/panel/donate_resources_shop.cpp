/*
 * Keeps a page of goods in step with a stock that is renewed over time. Items gives both the badge
 * and the cells their goods, and reloads them when IsOutdated says so. FollowStock checks once a
 * second and spawns the cells again when the loaded stock isn't the one shown. From a cell, a
 * click leads to Purchase, while a finished series of ads leads to ReceiveAdItem.
 */
#include "game/ui/windows/shop/panel/donate_resources_shop.hpp"

#include <algorithm>
#include <tuple>

#include "engine/core/wait.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/core/stable_sort.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/economy/merchants/donate_panel_shop_data.hpp"
#include "game/economy/shop/rewarded_ad_button.hpp"
#include "game/items/crafting/resource_item.hpp"
#include "game/items/usable/relic_chest.hpp"
#include "game/platform/lootboxes_restriction.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "game/ui/kit/text/countdown_text.hpp"
#include "game/ui/windows/items/item_flags.hpp"
#include "game/ui/windows/shop/stock_purchase.hpp"
#include "game/ui/windows/shop/ui_shop_item.hpp"

REGISTER_TYPE(DonateResourcesShop);

using Good = Ptr<MerchantItemToSellAsInventoryItem>;

void DonateResourcesShop::Describe(Fields& f) {
  DonatePanelPage::Describe(f);
  f("itemPrefab", _itemPrefab, Fill::Required);
  f("content", _content, Fill::Required);
  f("data", _data);
  f("purchaseSfx", _purchaseSfx);
  f("timer", _timer, Fill::Required);
}

void DonateResourcesShop::Initialize() { FollowStock().Detach(); }

// Counts goods, not units: a good for ads with 5 left adds 1. Reading the count can itself reload
// the stock, through Items.
int DonateResourcesShop::Count() const {
  return int(std::ranges::count_if(
      Items(), [](const Good& good) { return good->AdWatchesPrice && good->AvailableCount() > 0; }));
}

// Compares the time of the next renewal too, since other code that reads the stock may have renewed it.
bool DonateResourcesShop::IsOutdated() const {
  // Without data nothing is ever outdated, so Items returns its empty list and doesn't touch
  // _data.
  if (!_data) return false;
  return !_soldUntil || _data->NextRegenerateAt() != *_soldUntil || *_soldUntil < Facade::DateTimeProvider->UtcNow();
}

const DonateResourcesShop::Goods& DonateResourcesShop::Items() const {
  if (!IsOutdated()) return _items;
  // The watches on the old goods are dropped before the goods are replaced. Only goods for ads are
  // watched again below, since Count ignores the others.
  _stockWatches.clear();
  _items = _data->ItemsToSell();
  _soldUntil = _data->NextRegenerateAt();
  for (auto& good : _items)
    if (good->AdWatchesPrice)
      _stockWatches.push_back(
          good->AvailableCount().ValueChanged.Subscribe(this, [this](const auto&) { Updated.RaiseGuarded(); }));
  return _items;
}

// Compares _shownUntil, since the page's badge may already have loaded the new goods.
Task<> DonateResourcesShop::FollowStock() {
  while (_data) {
    // Called for its side effect: it may reload the goods and move _soldUntil, which the next line
    // compares.
    Items();
    if (_shownUntil != _soldUntil) {
      SpawnItems().Detach();
      Updated.RaiseGuarded();
    }
    _timer->SetText(ShortCountdownText(_data->NextRegenerateAt() - Facade::DateTimeProvider->UtcNow()));
    co_await Wait::Seconds(1, this, Clock::Unscaled);
  }
}

// The sort key of a good. Goods for ads come first. Among goods with the same SortingOrder, money comes last.
static auto PlaceInShop(const Good& good) {
  const auto data = good->Data();
  const bool isMoney = good->Currency() || good->ItemCategory().Is(ItemCategory::Currency);
  // Tuples compare from left to right, and false sorts before true, so each bool moves its goods
  // towards the end. Stars are negated to put the highest first: 5 stars give -5, 2 give -2, and a
  // good without stars gives 1 and comes after both.
  return std::tuple(!good->AdWatchesPrice, data->SortingOrder(), isMoney, bool(data.As<ResourceItem>()),
                    data->ItemCategory().Is(ItemCategory::Component), -ItemFlags::StarsOf(*good).value_or(-1),
                    data->ItemCategory().Index());
}

Task<> DonateResourcesShop::SpawnItems() {
  constexpr int CellsInAFrame = 3;
  // Stops an earlier run that may still be waiting for a frame, or it would add its old cells
  // among the new ones. This run keeps its own copy of the source, because a later run replaces
  // _spawning.
  _spawning.Cancel();
  const CancelSource own = _spawning = CancelSource::Linked(this);
  Goods goods = Items();
  // Set before the first wait, so that FollowStock doesn't take the stock for a new one and spawn
  // it again.
  _shownUntil = _soldUntil;
  StableSortBy(goods, PlaceInShop);
  TransformExtensions::DestroyAllChild(*_content);
  for (int made = 0; auto& good : goods) {
    AddCell(good);
    // Spreads the cells over frames: 7 goods are made as 3, 3 and 1. A cancelled wait ends the
    // run.
    if (++made % CellsInAFrame == 0 && !co_await Wait::NextFrame(own).Quiet()) co_return;
  }
}

void DonateResourcesShop::AddCell(const Good& good) {
  UIShopItem& cell = Clone(*_itemPrefab, Place::Under(*_content));
  const std::string name = good->Data()->AssetName();
  cell.AdWatched.Add(this, [name] {
    FirebaseAnalyticsProvider::Send("Donate_Resource_Rewarded", {{"itemName", name}});
    FirebaseAnalyticsProvider::SendRewardedWatched("Donate_Resource", name);
  });
  cell.AdRewardReceived.Add(this, [this, good] { return ReceiveAdItem(good); });
  if (const auto ads = cell.FindBelow<RewardedAdButton>(true)) {
    ads->AdStart.Add(this, [this] { _adIsRunning.emplace(); });
    ads->AdEnd.Add(this, [this] { _adIsRunning.reset(); });
  }
  cell.Present(Make<UIInventoryItemAdapter>(good), {this, [this, good](const ClickedArgs&) {
                                                      // A click on a good for ads buys nothing, since that
                                                      // good is given through AdRewardReceived.
                                                      if (!good->AdWatchesPrice) Purchase(good).Detach();
                                                    }});
  if (good->Data<RelicChest>() && ILootboxesRestrictionProvider::Disallowed()) cell.Object().SetActive(false);
}

Task<> DonateResourcesShop::Purchase(Good good) {
  // StockPurchase::Make waits for the player to choose an amount, so the flag keeps a second click
  // from starting another purchase meanwhile. Finally clears it on every way out.
  if (_isBuying || !good->CanBuy(1)) co_return;
  _isBuying = true;
  const Finally done{[&] { _isBuying = false; }};
  // The result is empty if the player cancels, the stock has changed or the money doesn't suffice;
  // then no purchase is reported.
  const auto received = co_await StockPurchase::Make(good, _purchaseSfx, {});
  if (!received.empty())
    FirebaseAnalyticsProvider::Send("Donate_Resource_Buy", {{"itemName", good->Data()->AssetName()}});
}

Task<> DonateResourcesShop::ReceiveAdItem(Good good) {
  if (!good->CanBuy(1)) co_return;
  SoundManager::PlaySfx2D(_purchaseSfx).Detach();
  *good->AdWatchesCount() = 0;
  // The unit is taken from the stock before the wait below, so it is already gone from there while
  // the player looks at the reward.
  good->Purchased(1);
  co_await StockPurchase::Grant(good, 1, {});
}
