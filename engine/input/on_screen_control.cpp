#include "engine/input/on_screen_control.hpp"

#include "engine/core/enum_names.hpp"
#include "engine/core/log.hpp"
#include "engine/data/types.hpp"
#include "engine/input/input.hpp"

REGISTER_TYPE(OnScreenControl);

namespace {
struct {
  Ref<InputDevice> Device;
  int Users = 0;
} shared[6];  // indexed by DeviceKind
}  // namespace

void OnScreenControl::Describe(Fields& fields) { fields("path", Path, Fill::Required); }

void OnScreenControl::OnEnabled() {
  auto control = ControlId::Parse(Path);
  if (!control) {
    Log::Error(this, "no control is called \"{}\"", Path);
    return;
  }
  _control = *control;
  auto& [device, users] = shared[int(_control.Kind)];
  if (!device) users = 0;
  if (users++ == 0)
    device = &Input::Connect({.Kind = _control.Kind, .Name = std::string(EnumName(_control.Kind)), .Native = false});
  _device = device;
}

void OnScreenControl::OnDisabled() {
  if (!_device) return;
  Send(Vec2());
  auto& [device, users] = shared[int(_control.Kind)];
  if (_device == device && --users == 0) {
    Input::Disconnect(*device);
    device = nullptr;
  }
  _device = nullptr;
}

void OnScreenControl::Send(Vec2 value) {
  if (_device) Input::Queue(*_device, _control, value);
}
