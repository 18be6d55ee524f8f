// Shows what the hero has just earned or spent. Further changes are added while it is visible.
#pragma once
#include <string>

#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"
#include "game/save/schema/economy/wallet.hpp"

class UiText;

class CurrencyPanelPopup : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override {
    f("type", _type);
    f("label", _label, Fill::Self);
  }

 private:
  void OnChanged(const ObservablePropertyChangedEventArgs<Decimal>& change);
  void Show(float progress);
  void End();

  CurrencyType _type = CurrencyType::Gold;
  Ref<UiText> _label;

  Decimal _added;
  Tween _popup;
  std::string _text;
};
