// Money as an item: a fixed amount, or an account of the wallet, which it follows.
#pragma once
#include "game/items/views/i_inventory_item.hpp"

class CurrencyAsInventoryItem : public IInventoryItem {
 public:
  static Ptr<CurrencyAsInventoryItem> GetOrCreate(Ref<::CurrencyAccount> account);  // one shared view for each account
  static void ClearCache();

  explicit CurrencyAsInventoryItem(::CurrencyAccount& account);
  explicit CurrencyAsInventoryItem(CurrencyAmount currencyAmount);
  void Dispose() { _following = nullptr; }

  ::CurrencyType CurrencyType() const { return _currencyAmount.Currency; }
  Ref<::CurrencyAccount> CurrencyAccount() const { return _currencyAccount; }

  Subject CustomData() const override;
  Task<Ptr<Sprite>> IconProvider() const override;
  std::string Guid() const override;
  LocString Name() const override;
  Property<int> Count() const override { return &_count; }
  ::ItemCategory ItemCategory() const override { return ItemCategory::Currency; }
  Ref<::ItemStyle> ItemStyle() const override;

 private:
  void RefreshCount();

  Ref<::CurrencyAccount> _currencyAccount;
  CurrencyAmount _currencyAmount;
  mutable ObservableProperty<int> _count{this};
  Subscription _following;
};
