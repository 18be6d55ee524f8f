// Asks how many of an item are to be used, bought or sold.
//
//   auto window = co_await WindowManager::OpenWindowAsync(WindowOf<Window_SelectItemsCount>);
//   if (auto count = co_await window->Initialize(item, Purpose::Sell, true, stillWanted)) …
#pragma once
#include <optional>

#include "game/save/schema/economy/wallet.hpp"
#include "game/ui/kit/windows/asks_player.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class IInventoryItem;
class PricePresenter;
class UIInventoryItem;
class UIItemDetails;
class UIShopItem;
class UILocalizedLabel;
class UiSlider;

// For an item with a price it shows the total, and confirms only what the hero can pay. It doesn't take the money.
class Window_SelectItemsCount : public KorvaneWindow, public IAsksPlayer {
 public:
  enum class Purpose { Consume, Purchase, Sell };
  using Result = std::optional<int>;  // nullopt unless the player has confirmed

  Task<Result> Initialize(Ptr<IInventoryItem> item, Purpose purpose, bool allowMultipleCount,
                          std::optional<int> maxAllowed = {});

  bool AwaitsAnswer() const override { return !_completer.Task().Done(); }
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void PresentItem();
  int Available() const;
  void SliderValueChanged(float count);
  std::optional<CurrencyAmount> TotalPrice() const;
  void Confirm();

  Ref<PricePresenter> _pricePresenter;
  Ref<SceneObject> _purse, _crystals, _noPrice;
  Ref<UIInventoryItem> _inventoryItem;
  Ref<UIShopItem> _shopItem;  // shown instead for a merchant's offer
  Ref<UiSlider> _slider;
  Ref<UiButton> _minus, _plus, _confirm;
  Ref<UILocalizedLabel> _countLabel, _title, _hint;
  Ref<UIItemDetails> _detailsPanel;

  CompletionSource<Result> _completer{this};
  Ptr<IInventoryItem> _item;
};
