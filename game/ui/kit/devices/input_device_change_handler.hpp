// Base classes for parts of the interface that depend on the kind of input device in use.
#pragma once
#include "engine/scene/component.hpp"

// Once it is created, the component is notified of changes even while its object is inactive.
class InputDeviceChangeHandler : public Component {
 public:
  enum class DebugInputType { Unset, Touch, Gamepad, MouseAndKeyboard };
  enum class Type { Touch = 1, Gamepad = 2, MouseAndKeyboard = 4 };
  friend constexpr Type operator|(Type a, Type b) { return Type(int(a) | int(b)); }
  static constexpr int BitOf(DebugInputType kind) { return (1 << int(kind)) >> 1; }  // the bit in a Type; 0 for Unset

  // The kind of device that the interface is shown for: a developer's choice or, by default, the device in use.
  static DebugInputType CurrentInputType();
  static DebugInputType CurrentDebugInputType();
  static void SetCurrentDebugInputType(DebugInputType type);
  static inline Event<> OnDebugInputTypeChanged;

  void RefreshUI();
  void OnCreated() override;

 protected:
  virtual void OnMouseAndKeyboardInput() = 0;
  virtual void OnGamepadInput() = 0;
  virtual void OnTouchScreenInput() = 0;
};

// The base of components that show something for some kinds of device only.
class InputDeviceSwitch : public InputDeviceChangeHandler {
 public:
  void Describe(Fields& f) override { f("showOn", _showOn); }

 private:
  virtual void Show(bool shown) = 0;
  void ShowFor(Type kind) { Show((int(_showOn) & int(kind)) != 0); }
  void OnMouseAndKeyboardInput() override { ShowFor(Type::MouseAndKeyboard); }
  void OnGamepadInput() override { ShowFor(Type::Gamepad); }
  void OnTouchScreenInput() override { ShowFor(Type::Touch); }

  Type _showOn = Type::Gamepad;
};

class InputDeviceActivation : public InputDeviceSwitch {  // activates or deactivates its object
  void Show(bool shown) override;
};

class InputDeviceVisibility : public InputDeviceSwitch {  // shows or hides its object's UiGroup
  void Show(bool shown) override;
};
