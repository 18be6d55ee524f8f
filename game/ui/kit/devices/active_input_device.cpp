#include "game/ui/kit/devices/active_input_device.hpp"

#include "engine/core/start_up.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/services/facade.hpp"

namespace {
using Kind = InputDeviceChangeHandler::DebugInputType;

constexpr auto PlayGamesPcFeature = "com.google.android.play.feature.HPE_EXPERIENCE";

Kind current = Kind::MouseAndKeyboard, pending = current;

// Whether the Android build runs on a PC.
bool IsPlayGamesPc(const DeviceFacts& device) {
  return device.Kind == PlatformKind::Android && device.Features.contains(PlayGamesPcFeature);
}

Kind DefaultType() {
  const bool isHeld = Facade::Host && Facade::Host->Device.IsPhone() && !IsPlayGamesPc(Facade::Host->Device);
  return isHeld ? Kind::Touch : Kind::MouseAndKeyboard;
}

Kind TypeOf(const InputDevice& device) {
  switch (device.Info.Kind) {
    case DeviceKind::Touchscreen:
    case DeviceKind::Pen: return Kind::Touch;
    case DeviceKind::Gamepad:
    case DeviceKind::Joystick: return Kind::Gamepad;
    case DeviceKind::Keyboard:
    case DeviceKind::Mouse: return Kind::MouseAndKeyboard;
  }
  return Kind::Unset;
}

bool IsRealPress(const InputEvent& event) { return event.IsPress() && event.Control != Key::Escape; }

void OnEvent(const InputEvent& event) {
  const bool isState = event.What == InputEvent::Kind::Control || event.What == InputEvent::Kind::Finger;
  if (!isState || !event.Device || !event.Device->Info.Native) return;
  const Kind kind = TypeOf(*event.Device);
  if (kind == Kind::Touch || IsRealPress(event)) pending = kind;
}

void OnAfterUpdate() {
  if (std::exchange(current, pending) != pending) ActiveInputDevice::Changed.RaiseGuarded();
}
}  // namespace

START_UP(ResetStatics, [] {
  Input::RawEvent.Remove(&OnEvent);
  Input::AfterUpdate.Remove(&OnAfterUpdate);
  ActiveInputDevice::Changed.Clear();
});

START_UP(BeforeFirstScene, [] {
  current = pending = DefaultType();
  Input::RawEvent.Add(&OnEvent);
  Input::AfterUpdate.Add(&OnAfterUpdate);
});

Kind ActiveInputDevice::Current() { return current; }
