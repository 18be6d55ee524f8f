/*
 * Connects an entry of a merchant's stock with the purchase counters in the current character's
 * save. The constructor looks the counters up and follows the one that limits this offer, so the
 * number left changes when Purchased raises it. CanBuy has to come before Purchased, which uses
 * the counters without checking whether a restock has removed them.
 */
#include "game/economy/merchants/merchant_item_to_sell.hpp"

#include "engine/data/checker.hpp"
#include "game/items/definitions/stackable_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

void MerchantItemToSell::Describe(Fields& f) {
  f("guid", Guid, Fill::Required);
  f("item", Item, Fill::Required);
  f("maxCount", MaxCount);
  f("price", Price);
  f("countPerPurchase", CountPerPurchase);
}

void MerchantItemToSell::Validate(Checker& check) const {
  check.Expect(MaxCount > 0 && CountPerPurchase > 0 && Price.Amount > 0, "has no count or no price");
}

// The entry is moved into _entry, so _key and _count are made from the member and not from the
// argument. For this, _entry has to stay declared before them.
MerchantItemToSellAsInventoryItem::MerchantItemToSellAsInventoryItem(::MerchantItemToSell entry, const ::Guid& seller,
                                                                     bool isPersistent,
                                                                     std::optional<int> adWatchesPrice)
    : IsPersistent(isPersistent),
      AdWatchesPrice(adWatchesPrice),
      _entry(std::move(entry)),
      _key(adWatchesPrice ? AdKeyOf(_entry) : _entry.Guid.ToString()),
      _count(this, _entry.CountPerPurchase) {
  Progress& progress = Facade::Storage->CurrentCharacterStorage().Progress;
  MerchantItemState& state = progress.MerchantStates[seller][_key];
  _bought = &state.PurchasedCount;
  _adWatches = &state.AdWatchesCount;
  _boughtEver = &progress.PersistentMerchantStates[seller][_key].PurchasedCount;
  // The counter belongs to the save, so a purchase through another view with the same key updates
  // this one too.
  Bought().ValueChanged.Add(this, [this](const auto&) { ShowAvailable(); });
  ShowAvailable();
}

void MerchantItemToSellAsInventoryItem::ShowAvailable() { _available = _entry.MaxCount - Bought().Value(); }

bool MerchantItemToSellAsInventoryItem::CanBuy(int purchases) const {
  return _bought && _boughtEver && purchases > 0 && purchases <= _available.Value();
}

// Both counters go up, whichever one limits the offer: SoldOutBeforeLastRestock needs the recent
// one for persistent offers.
void MerchantItemToSellAsInventoryItem::Purchased(int amount) {
  *_bought += amount;
  *_boughtEver += amount;
}

bool MerchantItemToSellAsInventoryItem::SoldOutBeforeLastRestock() const {
  // With a MaxCount of 1 this is false just after the purchase, when _bought is 1. A view made
  // after the next restock finds 0 there but still 1 in _boughtEver, and returns true.
  return IsPersistent && _available.Value() <= 0 && _bought->Value() == 0;
}

IInventoryItem::Property<int> MerchantItemToSellAsInventoryItem::Count() const {
  // A stackable item shows its count even if that is 1.
  const bool isSingle = _entry.CountPerPurchase == 1 && !Data<StackableItem>();
  return isSingle ? nullptr : &_count;
}

// The first positive modifier adds 20 % to the price, each further one 10 %, and each negative one takes off 10 %.
std::optional<CurrencyAmount> MerchantItemToSellAsInventoryItem::Price() const {
  constexpr float Step = 0.1f;
  const auto [positive, negative] = CountRatedModifiers(false);
  // Two positive modifiers and one negative make 3 steps, so the factor is 0.3 + 1 - 0.1 = 1.2,
  // and 100 becomes 120.
  const int steps = positive > 0 ? positive + 1 : 0;
  return _entry.Price * (float(steps) * Step + 1 - float(negative) * Step);
}
