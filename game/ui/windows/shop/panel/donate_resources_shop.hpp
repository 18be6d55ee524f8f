// A page of the shop panel with a stock of its own, some of it for ads. It follows the stock when that is renewed.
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

  int Count() const override;                                                    // of the goods for ads that are left
  std::vector<Ref<IAlertSource>> AlertSources(bool) override { return {this}; }  // its cells count the same goods

  void Describe(Fields& f) override;

 protected:
  void Initialize() override;

 private:
  const Goods& Items() const;  // loaded when they are first wanted, and anew after a restock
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
  mutable std::optional<DateTime> _soldUntil;  // when the stock of these goods ends; none before they are loaded
  std::optional<DateTime> _shownUntil;         // the same of those that have cells
  std::optional<Restock::Hold> _adIsRunning;
  CancelSource _spawning;
  bool _isBuying = false;
};
