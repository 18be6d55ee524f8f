// The button that kicks, for which a gamepad needs two buttons.
#pragma once
#include "engine/scene/component.hpp"

class UiButton;

class UIKickButtonInput : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
};
