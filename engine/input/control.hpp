// What devices consist of: keys, buttons, sticks. Texts name them as "<Gamepad>/leftStick", in any letter case.
#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/math/vector.hpp"

enum class DeviceKind : uint8_t { Touchscreen, Pen, Gamepad, Joystick, Keyboard, Mouse };

// clang-format off
// Face buttons are named by their places on the pad. Names in texts may contain a "/": "dpad/up", "leftStick/up".
enum class PadControl : uint8_t {
  ButtonSouth, ButtonEast, ButtonWest, ButtonNorth, LeftShoulder, RightShoulder, LeftTrigger, RightTrigger,
  LeftStickPress, RightStickPress, Start, Select,
  DpadUp, DpadDown, DpadLeft, DpadRight, Dpad,
  LeftStickUp, LeftStickDown, LeftStickLeft, LeftStickRight, LeftStick,
  RightStickUp, RightStickDown, RightStickLeft, RightStickRight, RightStick
};
enum class JoystickControl : uint8_t {
  Button1, Button2, Button3, Button4, Button5, Button6, Button7, Button8, Button9, Button10, Button11, Button12, Stick
};
enum class MouseControl : uint8_t {
  LeftButton, RightButton, MiddleButton, BackButton, ForwardButton, Position, Delta, Scroll
};
// Of a touchscreen or pen. Press lasts until the last finger is lifted; Position and Delta follow the finger that has
// been down the longest.
enum class TouchControl : uint8_t { Press, Position, Delta };

// Keys are named by their places on a US keyboard. In texts, digits may be just "0" to "9".
enum class Key : uint8_t {
  A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
  F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
  Space, Enter, Tab, Escape, Backspace, Delete, Insert, Home, End, PageUp, PageDown,
  UpArrow, DownArrow, LeftArrow, RightArrow,
  Backquote, Minus, Equals, LeftBracket, RightBracket, Backslash, Semicolon, Quote, Comma, Period, Slash,
  LeftShift, RightShift, LeftCtrl, RightCtrl, LeftAlt, RightAlt, CapsLock,
  Numpad0, Numpad1, Numpad2, Numpad3, Numpad4, Numpad5, Numpad6, Numpad7, Numpad8, Numpad9,
  NumpadEnter, NumpadPlus, NumpadMinus, NumpadMultiply, NumpadDivide, NumpadPeriod,
  Shift, Ctrl, Alt  // the left or the right one
};
// clang-format on

// One control of one kind of device.
struct ControlId {
  DeviceKind Kind = DeviceKind::Keyboard;
  uint8_t Index = 0;

  constexpr ControlId() = default;
  constexpr ControlId(DeviceKind kind, uint8_t index) : Kind(kind), Index(index) {}
  constexpr ControlId(PadControl c) : ControlId(DeviceKind::Gamepad, uint8_t(c)) {}
  constexpr ControlId(JoystickControl c) : ControlId(DeviceKind::Joystick, uint8_t(c)) {}
  constexpr ControlId(Key key) : ControlId(DeviceKind::Keyboard, uint8_t(key)) {}
  constexpr ControlId(MouseControl c) : ControlId(DeviceKind::Mouse, uint8_t(c)) {}
  constexpr ControlId(TouchControl c, DeviceKind kind = DeviceKind::Touchscreen) : ControlId(kind, uint8_t(c)) {}

  static std::optional<ControlId> Parse(std::string_view path);  // nullopt if there is no such control
  std::string ToString() const;                                  // "<Gamepad>/LeftStickUp"

  bool IsButton() const;  // a button, key or trigger, but not a stick or one of its directions
  bool IsStick() const;
  bool IsMotion() const;  // how far something moved in this update: back to zero in the next one
  friend constexpr bool operator==(ControlId, ControlId) = default;
};

constexpr int ControlCount = 128;  // the most that one device can have

// Some controls are derived from others: a stick's directions from the stick, the d-pad from its buttons, "Shift" from
// two keys.
struct ControlPart {
  ControlId Whole, Part;
  Vec2 Way;
  static std::span<const ControlPart> All();
};
