// An entry of a stock, and the view through which windows show and sell it.
#pragma once
#include "game/items/reward.hpp"
#include "game/items/views/i_inventory_item.hpp"

struct MerchantItemToSell {
  ::Guid Guid;  // under which the save counts what was bought of it
  Ptr<ItemData> Item;
  int MaxCount = 1;  // purchases until the next restock, or in all if the offer is persistent
  CurrencyAmount Price;
  int CountPerPurchase = 1;

  void Describe(Fields& f);
  void Validate(Checker& check) const;
};

// The counters are in the save. A restock removes all but _boughtEver, while a window may still show this.
class MerchantItemToSellAsInventoryItem : public IInventoryItem {
 public:
  // Purchases of a persistent offer are counted for good, those of others until the next restock. Purchases with ads
  // are counted separately.
  MerchantItemToSellAsInventoryItem(::MerchantItemToSell entry, const ::Guid& seller, bool isPersistent,
                                    std::optional<int> adWatchesPrice = {});
  static std::string AdKeyOf(const ::MerchantItemToSell& entry) { return entry.Guid.ToString() + "-ads"; }

  const ::MerchantItemToSell& MerchantItemToSell() const { return _entry; }
  const bool IsPersistent;
  const std::optional<int> AdWatchesPrice;                                            // ads that pay for one purchase
  const Ref<IObservableProperty<int>>& AdWatchesCount() const { return _adWatches; }  // null after a restock

  const IObservableProperty<int>& AvailableCount() const { return _available; }  // purchases that are left
  bool CanBuy(int purchases) const;                                              // also false after a restock
  void Purchased(int amount);
  bool SoldOutBeforeLastRestock() const;

  Subject CustomData() const override { return Ref<ItemData>(_entry.Item); }
  Task<Ptr<Sprite>> IconProvider() const override { return _entry.Item->LoadIcon(); }
  // A schema and the item that it makes share an entry, so the GUID of the item itself makes this one unique in a list.
  std::string Guid() const override { return _key + '/' + _entry.Item->Guid().ToString(); }
  LocString Name() const override { return _entry.Item->Name(); }
  std::optional<CurrencyAmount> Price() const override;
  Property<int> Count() const override;  // units that come with one purchase
  Property<float> Durability() const override { return &_durability; }
  Ref<::Modifiers> Modifiers() const override { return &_modifiers; }

 private:
  const IObservableProperty<int>& Bought() const { return IsPersistent ? *_boughtEver : *_bought; }
  void ShowAvailable();

  const ::MerchantItemToSell _entry;
  const std::string _key;  // under which the save counts purchases
  Ref<IObservableProperty<int>> _bought, _boughtEver, _adWatches;
  ObservableProperty<int> _available{this};
  mutable ObservableProperty<int> _count;
  mutable ObservableProperty<float> _durability{this, 1};
  mutable ::Modifiers _modifiers{this};
};
