// The stock of a page of the shop panel: a fixed list for gold and crystals, and a few things of it for ads too.
#pragma once
#include <vector>

#include "game/economy/merchants/merchant_item_to_sell.hpp"

class RandomStream;
struct MerchantState;

class DonatePanelShopData : public Asset {
 public:
  using Entries = std::vector<MerchantItemToSell>;
  using Offers = std::vector<Ptr<MerchantItemToSellAsInventoryItem>>;

  TimeSpan RegenerateEach() const { return _timeToResetShop; }
  DateTime NextRegenerateAt() const;
  Offers ItemsToSell() const;         // those for ads first; restocks if that is due
  int AvailableAdCardsCount() const;  // offers for ads that can still be taken

  void Describe(Fields& f) override;

 private:
  MerchantState& RegenerateIfNeeded() const;
  Entries PickAdItems(RandomStream& generator) const;
  bool CanBeSoldForAds(const MerchantItemToSell& entry) const;
  MerchantItemToSell AdCopyOf(MerchantItemToSell entry) const;
  int AdWatchesPriceOf(const MerchantItemToSell& entry) const;

  ::Guid _guid;
  TimeSpan _timeToResetShop{24, 0, 0};
  Entries _items;
  int _adItemsCount = 0;    // offers for ads in a period
  int _adItemMaxCount = 1;  // purchases of each
  int _crystalsPerAdWatch = 25;
  int _maxAdsPerItem = 5;
};
