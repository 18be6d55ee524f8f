// An amount of one currency beside its picture.
#pragma once
#include <string>

#include "engine/scene/component.hpp"
#include "game/save/schema/economy/wallet.hpp"

class UILocalizedLabel;
class UiImage;

class PricePresenter : public Component {
 public:
  bool Sign = false;  // a "+" before the amount

  void Present(CurrencyAmount amount, bool checkWallet);  // with the check it is red while the hero can't pay it
  void Describe(Fields& f) override;

 private:
  void Render(int amount, bool enough);
  Task<> ShowIcon(CurrencyType currency);

  Ref<UiImage> _currencyIcon;
  Ref<UILocalizedLabel> _label;
  Subscription _walletWatch;
  CurrencyType _currency{};  // shown now: a picture that loads after this has changed is dropped
  std::string _text;
};
