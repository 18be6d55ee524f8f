// Buttons and sticks on the screen: each writes one control of a virtual device that they share, which the actions read
// like a real one.
#pragma once
#include <string>

#include "engine/input/input_device.hpp"
#include "engine/scene/component.hpp"

// The virtual device is connected while any OnScreenControl of its kind is enabled. It is named after its kind:
// "Gamepad".
class OnScreenControl : public Component {
 public:
  std::string Path;  // "<Gamepad>/leftStick"; a new one takes effect when the component is next enabled

  void Send(float value) { Send(Vec2{value, 0}); }
  void Send(Vec2 value);  // the last value sent to a control wins. Does nothing while disabled

  void OnEnabled() override;
  void OnDisabled() override;  // lets go of the control
  void Describe(Fields& fields) override;

 private:
  Ref<InputDevice> _device;
  ControlId _control;
};
