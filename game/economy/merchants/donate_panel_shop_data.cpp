/*
 * Builds the offers of a shop page from a fixed list, with a few entries offered a second time for
 * watching ads. Nothing rolled is stored here: picks and modifiers are drawn again from the seed
 * in the merchant state on each call, so they stay the same until a restock changes the seed.
 * ItemsToSell and AvailableAdCardsCount must therefore draw in the same way to speak of the same
 * ad offers.
 */
#include "game/economy/merchants/donate_panel_shop_data.hpp"

#include <algorithm>
#include <cmath>

#include "engine/core/random.hpp"
#include "engine/data/types.hpp"
#include "game/economy/merchants/restock.hpp"
#include "game/items/crafting/resource_item.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/usable/relic_chest.hpp"
#include "game/save/schema/economy/merchant_states.hpp"

REGISTER_TYPE(DonatePanelShopData);

void DonatePanelShopData::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("timeToResetShop", _timeToResetShop);
  f("items", _items);
  f("adItemsCount", _adItemsCount);
  f("adItemMaxCount", _adItemMaxCount);
  f("crystalsPerAdWatch", _crystalsPerAdWatch);
  f("maxAdsPerItem", _maxAdsPerItem);
}

DateTime DonatePanelShopData::NextRegenerateAt() const { return Restock::NextAt(_guid, _timeToResetShop); }
MerchantState& DonatePanelShopData::RegenerateIfNeeded() const { return Restock::IfDue(_guid, _timeToResetShop); }

// Only equipment is rolled; other items take no draws from the stream.
static void RollModifiers(MerchantItemToSellAsInventoryItem& offer, RandomStream& rnd) {
  if (offer.Data<EquipmentData>()) offer.MerchantItemToSell().Item->TryApplyModifiersTo(offer, &rnd);
}

DonatePanelShopData::Offers DonatePanelShopData::ItemsToSell() const {
  RandomStream rnd(RegenerateIfNeeded().Seed);
  // The ads get a stream of their own, seeded by the first draw. However many draws they take, the
  // modifiers of the normal offers below stay the same.
  RandomStream forAds(rnd.Next());
  Offers stock;
  for (auto& entry : PickAdItems(forAds)) {
    const auto offer = Make<MerchantItemToSellAsInventoryItem>(AdCopyOf(entry), _guid, false, AdWatchesPriceOf(entry));
    RollModifiers(*offer, forAds);
    stock.push_back(offer);
  }
  for (auto& entry : _items) {
    const auto offer = Make<MerchantItemToSellAsInventoryItem>(entry, _guid, false);
    RollModifiers(*offer, rnd);
    stock.push_back(offer);
  }
  return stock;
}

int DonatePanelShopData::AvailableAdCardsCount() const {
  // Returns before the state is asked for, so an empty page causes no restock.
  if (_items.empty()) return 0;
  const MerchantState& state = RegenerateIfNeeded();
  RandomStream rnd(state.Seed);
  // Repeats the first two steps of ItemsToSell; without them other entries would be picked than
  // the ones on show.
  RandomStream forAds(rnd.Next());
  return int(std::ranges::count_if(PickAdItems(forAds), [&](auto& entry) {
    const auto* saved = state.TryGetItem(MerchantItemToSellAsInventoryItem::AdKeyOf(entry));
    // No saved record means that none was bought. The limit is raised to at least 1, as in
    // AdCopyOf.
    return !saved || saved->PurchasedCount < std::max(_adItemMaxCount, 1);
  }));
}

// Picks what can be had for ads. Of the relic chests only the cheapest can be picked, whatever its currency.
DonatePanelShopData::Entries DonatePanelShopData::PickAdItems(RandomStream& generator) const {
  if (_adItemsCount < 1 || _crystalsPerAdWatch < 1) return {};
  // Prices are compared by amount alone, and at equal amounts the earlier chest in the list stays.
  const MerchantItemToSell* cheapestChest = nullptr;
  for (auto& entry : _items)
    if (entry.Item.As<RelicChest>() && (!cheapestChest || entry.Price.Amount < cheapestChest->Price.Amount))
      cheapestChest = &entry;

  std::vector<std::pair<int, const MerchantItemToSell*>> keyed;
  for (auto& entry : _items) {
    const bool isPlain = !entry.Item.As<RelicChest>() && CanBeSoldForAds(entry);
    // Each candidate gets a random key, and sorting by key shuffles them. Entries that can't be
    // picked take no draw.
    if (isPlain || &entry == cheapestChest) keyed.emplace_back(generator.Next(), &entry);
  }
  std::ranges::stable_sort(keyed, {}, [](auto& pair) { return pair.first; });
  Entries picked;
  for (auto& [key, entry] : keyed)
    if (int(picked.size()) < _adItemsCount) picked.push_back(*entry);
  return picked;
}

bool DonatePanelShopData::CanBeSoldForAds(const MerchantItemToSell& entry) const {
  return entry.Price.Currency == CurrencyType::Crystal && !entry.Item.As<ScorpionPart>();
}

MerchantItemToSell DonatePanelShopData::AdCopyOf(MerchantItemToSell entry) const {
  // The entry was passed by value, so the limit for ads doesn't change the one of the normal
  // offer.
  entry.MaxCount = std::max(_adItemMaxCount, 1);
  return entry;
}

int DonatePanelShopData::AdWatchesPriceOf(const MerchantItemToSell& entry) const {
  // Rounded up, then kept within the limits. At 25 crystals per watch, a price of 60 gives 2.4 and
  // so 3 ads; a price of 200 gives 8, which a maximum of 5 cuts to 5. PickAdItems returns nothing
  // when _crystalsPerAdWatch is below 1, so its picks don't lead to a division by zero.
  const int ads = int(std::ceil(float(entry.Price.Amount) / float(_crystalsPerAdWatch)));
  return std::clamp(ads, 1, std::max(_maxAdsPerItem, 1));
}
