// Shows how much the hero has of one currency. A click opens the shop. It shakes when he has too little for a price.
#pragma once
#include <string>

#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"
#include "game/save/schema/economy/wallet.hpp"

class AudioEffect;
class UILocalizedLabel;
class UiButton;
class UiRect;

class CurrencyPanel : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> LoadSound();
  void ShowAmount(const ObservablePropertyChangedEventArgs<Decimal>& change);
  void OnNoMoney(const WalletExtensions::NoMoneyEventArgs& refusal);

  CurrencyType _type = CurrencyType::Gold;
  Ref<UILocalizedLabel> _label;
  Ref<UiButton> _button;
  Ref<UiRect> _content;  // the part that shakes

  Ptr<AudioEffect> _noMoney;
  Tween _shake;
  std::string _text;
};
