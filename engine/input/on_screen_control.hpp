// Buttons and sticks on the screen: each writes one control of a virtual device that they share, which the actions read
// like a real one.
#pragma once
#include <string>

#include "engine/input/input_device.hpp"
#include "engine/scene/component.hpp"

// The virtual device is there while any such component of its kind is enabled; it is called "Gamepad", like its kind.
class OnScreenControl : public Component {
 public:
  std::string Path;  // "<Gamepad>/leftStick"; a new one counts when the component is enabled

  void Send(float value) { Send(Vec2{value, 0}); }
  void Send(Vec2 value);  // in the order of all sends: the last one wins. Nothing while it is disabled

  void OnEnabled() override;
  void OnDisabled() override;  // lets go of the control
  void Describe(Fields& fields) override;

 private:
  Ref<InputDevice> _device;
  ControlId _control;
};
