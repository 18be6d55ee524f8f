// A page of the shop panel with its own stock. Some of the goods are paid for by watching ads. The page changes when
// the stock is renewed.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/core/date_time.hpp"
#include "game/economy/merchants/restock.hpp"
#include "game/ui/kit/widgets/ui_alert.hpp"
#include "game/ui/windows/shop/panel/donate_panel_page.hpp"

class AudioEffect;
class DonatePanelShopData;
class MerchantItemToSellAsInventoryItem;
class UILocalizedLabel;
class UIShopItem;

class DonateResourcesShop : public DonatePanelPage, public IAlertSource {
 public:
  using Goods = std::vector<Ptr<MerchantItemToSellAsInventoryItem>>;

  int Count() const override;  // how many goods for ads are left
  // Returns only the page itself, since its cells count the same goods.
  std::vector<Ref<IAlertSource>> AlertSources(bool) override { return {this}; }

  void Describe(Fields& f) override;

 protected:
  void Initialize() override;

 private:
  const Goods& Items() const;  // loaded on first use, and again after a restock
  bool IsOutdated() const;
  Task<> FollowStock();
  Task<> SpawnItems();
  void AddCell(const Ptr<MerchantItemToSellAsInventoryItem>& good);
  Task<> Purchase(Ptr<MerchantItemToSellAsInventoryItem> good);
  Task<> ReceiveAdItem(Ptr<MerchantItemToSellAsInventoryItem> good);

  Ref<UIShopItem> _itemPrefab;
  Ref<Transform> _content;
  Ptr<DonatePanelShopData> _data;
  AssetRef<AudioEffect> _purchaseSfx;
  Ref<UILocalizedLabel> _timer;

  mutable Goods _items;
  mutable std::vector<Subscription> _stockWatches;
  mutable std::optional<DateTime> _soldUntil;  // when _items will be replaced; nullopt before they are loaded
  std::optional<DateTime> _shownUntil;         // the _soldUntil of the goods that are shown
  std::optional<Restock::Hold> _adIsRunning;
  CancelSource _spawning;
  bool _isBuying = false;
};
