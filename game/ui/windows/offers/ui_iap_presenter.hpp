// The card of a pack of money: the amount and the bonus.
#pragma once
#include <string>

#include "engine/scene/component.hpp"

class DonatePack;
class UILocalizedLabel;
class UiButton;

class UIIapPresenter : public Component {
 public:
  void Initialize(Ptr<DonatePack> pack);  // once
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Ref<UILocalizedLabel> _countLabel, _bonusCountLabel;
  Ref<SceneObject> _bonus, _taken;
};
