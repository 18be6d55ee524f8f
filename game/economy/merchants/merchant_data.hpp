// What a merchant sells. The stock isn't saved: it is made from a saved seed whenever it is needed.
#pragma once
#include <vector>

#include "game/economy/merchants/merchant_item_to_sell.hpp"
#include "game/economy/merchants/merchant_refresh_source.hpp"

class ItemDropSet;

struct MerchantItemToSellPerPlayerLevel {
  int PlayerLevel = 1;  // of the hero, from which on the list applies
  std::vector<MerchantItemToSell> ItemsToSell;
  void Describe(Fields& f);
};

class MerchantData : public Asset, public IMerchantRefreshSource {
 public:
  using Offers = std::vector<Ptr<MerchantItemToSellAsInventoryItem>>;

  const ::Guid& Guid() const { return _guid; }
  TimeSpan RegenerateEach() const { return _regenerateEach; }
  DateTime NextRegenerateAt() const;
  Offers ItemsToSell() const;  // restocks first if that is due

  TimeSpan TimeUntilUpdate() const override;
  DailyCounter& Refreshes() const override;
  std::string_view AnalyticsName() const override { return "Restock"; }
  void ForceRefresh() override;

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  struct Draws;
  using Entries = std::vector<MerchantItemToSell>;

  const Entries* EntriesFor(int playerLevel) const;
  Entries Appearing(const Entries& entries, Draws& draws) const;
  void Arrange(Offers& offers, Draws& draws) const;
  Offers MainOffers(const Entries& entries, Draws& draws) const;
  Offers SchemaOffers(const Entries& entries, Draws& draws) const;
  Offers DropSetOffers() const;

  ::Guid _guid;
  TimeSpan _regenerateEach{2, 0, 0};
  bool _randomItemsCount = true;  // some of the list in any order; if false, all of it as it stands
  int _maxRandomCount = 15;
  std::vector<MerchantItemToSellPerPlayerLevel> _itemsPerLevel;
  bool _addCraftingSchemasToSell = false;  // sometimes he also sells one or two schemas of listed things
  Ptr<ItemDropSet> _dropSet;               // of which he offers one piece
  CurrencyAmount _dropSetPrice;
  int _dropSetMaxCount = 1;
};
