// Parts of the interface that differ by what the player holds in his hands.
#pragma once
#include "engine/scene/component.hpp"

// Hears of changes also while its object is inactive, once it has woken.
class InputDeviceChangeHandler : public Component {
 public:
  enum class DebugInputType { Unset, Touch, Gamepad, MouseAndKeyboard };
  enum class Type { Touch = 1, Gamepad = 2, MouseAndKeyboard = 4 };
  friend constexpr Type operator|(Type a, Type b) { return Type(int(a) | int(b)); }
  static constexpr int BitOf(DebugInputType kind) { return (1 << int(kind)) >> 1; }  // in a Type; 0 for Unset

  static DebugInputType CurrentInputType();  // that the interface shows: a developer's choice, or else the real one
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

// The base of what is there for some kinds only.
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

class InputDeviceActivation : public InputDeviceSwitch {  // switches its object
  void Show(bool shown) override;
};

class InputDeviceVisibility : public InputDeviceSwitch {  // fades the group beside it
  void Show(bool shown) override;
};
