// The window in which the hero sells to a merchant, who buys a limited number of items for a limited sum each day.
#pragma once
#include <array>
#include <vector>

#include "game/save/schema/economy/wallet.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item_adapter.hpp"

class ItemUICategoryToggle;
class MerchantDataSell;
class MerchantStorageCapacityIndicator;
class MultiToggle;
class PricePresenter;
class UIInventoryScroll;
class UIItemDetails;
class UILocalizedLabel;
class UIUpdatesTimer;
class UiButton;

class Window_ShopSelling : public KorvaneWindow {
 public:
  void Initialize(Ptr<MerchantDataSell> data);  // call it before the window opens
  int TotalGold() const;                        // the price of the selection, even if the merchant can't pay it all

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  using Adapter = Ptr<UIInventoryItemAdapter>;

  void List(ItemCategory category);
  void RebuildAfterRefresh();
  void Refresh();
  void ShowWhatIsPossible(int selected);
  void SelectStars(int stars, bool select);
  void ShowStarToggles();
  int CountStars(const std::vector<Adapter>& items, int stars) const;
  void Sell();

  Ref<UIItemDetails> _details;
  Ref<UIInventoryScroll> _scroll;
  std::vector<Ref<ItemUICategoryToggle>> _toggles;
  Ref<MerchantStorageCapacityIndicator> _storageIndicator;
  Ref<UIUpdatesTimer> _updatesTimer;
  Ref<UiButton> _sell;
  Ref<PricePresenter> _totalGoldToReceive, _availableGold;
  std::array<Ref<MultiToggle>, 3> _starSelect;  // for one star, two and three
  Ref<SceneObject> _sellHint, _selectedMoreItemsThanAvailable, _loseGoldIndicator, _noMoreGoldHint;
  Ref<UILocalizedLabel> _selectedMoreItemsThanAvailableLabel;

  Ptr<MerchantDataSell> _data;
};
