// Asks whether to buy and open a chest of the shop.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class DonateChestData;
class PricePresenter;
class UILocalizedLabel;
class UiButton;

class Window_ChestOpenConfirmation : public KorvaneWindow {
 public:
  void Initialize(Ptr<DonateChestData> chest);
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Buy();

  Ref<UILocalizedLabel> _title;
  Ref<PricePresenter> _pricePresenter;
  Ref<UiButton> _yes, _no;
  Ptr<DonateChestData> _chest;
};
