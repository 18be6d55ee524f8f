/*
 * Translates between control paths and ids, and tells buttons, sticks and motions apart. Parse
 * first finds the kind of device, since that decides which enum the rest of the path is looked up
 * in. Case and slashes don't count, because both the path and the enum's names go through Plain.
 */
#include "engine/input/control.hpp"

#include <fmt/format.h>

#include "engine/core/enum_names.hpp"

namespace {
const EnumNames& NamesOf(DeviceKind kind) {
  switch (kind) {
    case DeviceKind::Gamepad: return EnumNames::Of<PadControl>();
    case DeviceKind::Joystick: return EnumNames::Of<JoystickControl>();
    case DeviceKind::Keyboard: return EnumNames::Of<Key>();
    case DeviceKind::Mouse: return EnumNames::Of<MouseControl>();
    // The remaining kinds, such as touchscreen and pen, share one set of names.
    default: return EnumNames::Of<TouchControl>();
  }
}

std::string Plain(std::string_view name) {  // "leftStick/up" as "leftstickup"
  std::string plain;
  for (char c : name)
    if (c != '/') plain += char(c >= 'A' && c <= 'Z' ? c + ('a' - 'A') : c);
  return plain;
}

// The text must have gone through Plain already; only the names are converted here.
std::optional<int64_t> Named(const EnumNames& names, std::string_view text) {
  for (auto& one : names.All())
    if (Plain(one.Name) == text) return one.Value;
  return std::nullopt;
}
}  // namespace

std::optional<ControlId> ControlId::Parse(std::string_view path) {
  size_t end = path.find(">/");
  if (!path.starts_with('<') || end == path.npos) return std::nullopt;
  auto kind = Named(EnumNames::Of<DeviceKind>(), Plain(path.substr(1, end - 1)));
  if (!kind) return std::nullopt;
  std::string name = Plain(path.substr(end + 2));
  // A name in an enum can't begin with a digit, so "<Keyboard>/5" is looked up as "digit5".
  if (DeviceKind(*kind) == DeviceKind::Keyboard && name.size() == 1 && name[0] >= '0' && name[0] <= '9')
    name = "digit" + name;
  auto index = Named(NamesOf(DeviceKind(*kind)), name);
  return index ? std::optional(ControlId(DeviceKind(*kind), uint8_t(*index))) : std::nullopt;
}

std::string ControlId::ToString() const { return fmt::format("<{}>/{}", EnumName(Kind), NamesOf(Kind).NameOf(Index)); }

// Relies on the order of the enums: a new button of a gamepad has to be declared before Dpad, one
// of a mouse before Position.
bool ControlId::IsButton() const {
  switch (Kind) {
    case DeviceKind::Gamepad: return Index < uint8_t(PadControl::Dpad);
    case DeviceKind::Joystick: return Index < uint8_t(JoystickControl::Stick);
    case DeviceKind::Keyboard: return true;
    case DeviceKind::Mouse: return Index < uint8_t(MouseControl::Position);
    default: return Index == uint8_t(TouchControl::Press);
  }
}

bool ControlId::IsStick() const {
  return *this == PadControl::LeftStick || *this == PadControl::RightStick || *this == JoystickControl::Stick;
}

bool ControlId::IsMotion() const {
  // Includes whatever the enum lists after Delta, while touch has only Delta itself.
  if (Kind == DeviceKind::Mouse) return Index >= uint8_t(MouseControl::Delta);
  return (Kind == DeviceKind::Touchscreen || Kind == DeviceKind::Pen) && Index == uint8_t(TouchControl::Delta);
}

std::span<const ControlPart> ControlPart::All() {
  using enum PadControl;
  // Each row holds a control, one that it depends on, and a direction. The Dpad is made of its
  // four buttons, but a direction of a stick comes from the stick, so there the stick is the part.
  // The table is static, so the returned span stays valid.
  static constexpr ControlPart all[] = {
      {Dpad, DpadUp, {0, 1}},
      {Dpad, DpadDown, {0, -1}},
      {Dpad, DpadLeft, {-1, 0}},
      {Dpad, DpadRight, {1, 0}},
      {LeftStickUp, LeftStick, {0, 1}},
      {LeftStickDown, LeftStick, {0, -1}},
      {LeftStickLeft, LeftStick, {-1, 0}},
      {LeftStickRight, LeftStick, {1, 0}},
      {RightStickUp, RightStick, {0, 1}},
      {RightStickDown, RightStick, {0, -1}},
      {RightStickLeft, RightStick, {-1, 0}},
      {RightStickRight, RightStick, {1, 0}},
      {Key::Shift, Key::LeftShift, {1, 0}},
      {Key::Shift, Key::RightShift, {1, 0}},
      {Key::Ctrl, Key::LeftCtrl, {1, 0}},
      {Key::Ctrl, Key::RightCtrl, {1, 0}},
      {Key::Alt, Key::LeftAlt, {1, 0}},
      {Key::Alt, Key::RightAlt, {1, 0}},
  };
  return all;
}
