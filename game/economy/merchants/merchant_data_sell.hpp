// The terms on which a merchant buys from the hero: so many things and so much gold a day.
#pragma once
#include "engine/assets/asset.hpp"
#include "game/economy/merchants/merchant_refresh_source.hpp"

class IInventoryItem;
struct MerchantSellState;

// This one takes all equipment at its plain price. What the eight trades like better is in merchant_trades.cpp.
class MerchantDataSell : public Asset, public IMerchantRefreshSource {
 public:
  MerchantSellState& MerchantCache() const;
  int StorageCapacity() const { return _storageCapacity; }
  int MaxAvailableGold() const { return _maxAvailableGold; }
  int AvailableItemsCount() const;  // entries, of which a stack is one
  int AvailableGold() const;

  void UpdateTimer() const;  // a new day, and all is as it was
  void UpdateStorage(int selectedItemsCount, int receivedGold) const;

  virtual int GetSellPriceFor(Ref<IInventoryItem> item) const;  // of one piece
  virtual bool FilterItems(const IInventoryItem& item) const;   // whether he takes such things

  DateTime NextRegenerateAt() const;  // the midnight after the last reset
  TimeSpan TimeUntilUpdate() const override;
  DailyCounter& Refreshes() const override;
  std::string_view AnalyticsName() const override { return "Sell"; }
  void ForceRefresh() override { Reset(); }

  void Describe(Fields& f) override;

 private:
  void Reset() const;

  ::Guid _guid;
  int _storageCapacity = 50;
  int _maxAvailableGold = 10'000;
};
