// The card of a chest in the shop panel.
#pragma once
#include "engine/scene/component.hpp"

class DonateChestData;
class PricePresenter;
class UILocalizedLabel;
class UiButton;

class UIIapDonateChestPresenter : public Component {
 public:
  // If set, a click calls this instead of asking whether to buy the chest.
  Callback<void()> OverrideButtonClickedHandler;

  void Initialize(Ptr<DonateChestData> data);
  const Ptr<DonateChestData>& Data() const { return _chestData; }
  UiButton& Button() const { return *_button; }
  void Open();  // for free

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> Buy();

  Ref<PricePresenter> _pricePresenter;
  Ref<UiButton> _button, _info;
  Ref<UILocalizedLabel> _chestTitle;
  bool _available = true;
  Ptr<DonateChestData> _chestData;
};
