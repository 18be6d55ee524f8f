// The terms on which a merchant buys from the hero: how many things and for how much gold a day.
#pragma once
#include "engine/assets/asset.hpp"
#include "game/economy/merchants/merchant_refresh_source.hpp"

class IInventoryItem;
struct MerchantSellState;

// This class takes all equipment at its base price. The eight trades, which have preferences, are in
// merchant_trades.cpp.
class MerchantDataSell : public Asset, public IMerchantRefreshSource {
 public:
  MerchantSellState& MerchantCache() const;
  int StorageCapacity() const { return _storageCapacity; }
  int MaxAvailableGold() const { return _maxAvailableGold; }
  int AvailableItemsCount() const;  // a stack counts as one
  int AvailableGold() const;

  void UpdateTimer() const;  // resets both limits with the first call of a day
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
