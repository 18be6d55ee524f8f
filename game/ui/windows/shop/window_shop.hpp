// The window in which the hero buys from a merchant.
#pragma once
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "game/items/usable/context_button.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class ItemUICategoryToggle;
class LocString;
class MerchantData;
class MerchantItemToSellAsInventoryItem;
class UIInventoryScroll;
class UIItemDetails;
class UILocalizedLabel;
class UIUpdatesTimer;

class Window_Shop : public KorvaneWindow {
 public:
  void Initialize(const LocString& title, Ptr<MerchantData> data);  // call it before the window opens

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void TakeStock();
  void RebuildItems();
  void UpdateToggles();
  void ShowSelected();
  void TellOffersOfInterest() const;  // some offers count how often the player looks at crafting schemas
  std::vector<ContextButton> GetButtonsFor(Ptr<IInventoryItem> item);
  Task<> Purchase(Ptr<MerchantItemToSellAsInventoryItem> offer);

  Ref<UIItemDetails> _details;
  Ref<UIInventoryScroll> _scroll;
  std::vector<Ref<ItemUICategoryToggle>> _toggles;
  Ref<UILocalizedLabel> _title;
  Ref<UIUpdatesTimer> _updatesTimer;
  AssetRef<AudioEffect> _purchaseSfx;

  Ptr<MerchantData> _data;
  std::vector<Ptr<IInventoryItem>> _stock;
  bool _isBuying = false;
};
