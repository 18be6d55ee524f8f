// The button that kicks, which on a gamepad takes two.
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
