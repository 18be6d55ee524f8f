#include "game/ui/kit/devices/input_device_change_handler.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"
#include "engine/ui/ui_group.hpp"
#include "game/ui/kit/devices/active_input_device.hpp"

REGISTER_TYPE(InputDeviceActivation);
REGISTER_TYPE(InputDeviceVisibility);

using Kind = InputDeviceChangeHandler::DebugInputType;
static Kind debugInputType = Kind::Unset;

START_UP(ResetStatics, [] {
  debugInputType = Kind::Unset;
  InputDeviceChangeHandler::OnDebugInputTypeChanged.Clear();
});

Kind InputDeviceChangeHandler::CurrentInputType() {
  return debugInputType != Kind::Unset ? debugInputType : ActiveInputDevice::Current();
}

Kind InputDeviceChangeHandler::CurrentDebugInputType() { return debugInputType; }

void InputDeviceChangeHandler::SetCurrentDebugInputType(Kind type) {
  if (std::exchange(debugInputType, type) != type) OnDebugInputTypeChanged.RaiseGuarded();
}

void InputDeviceChangeHandler::OnCreated() {
  OnDebugInputTypeChanged.Add(this, &InputDeviceChangeHandler::RefreshUI);
  ActiveInputDevice::Changed.Add(this, &InputDeviceChangeHandler::RefreshUI);
  RefreshUI();
}

void InputDeviceChangeHandler::RefreshUI() {
  switch (CurrentInputType()) {
    case Kind::Gamepad: OnGamepadInput(); return;
    case Kind::Touch: OnTouchScreenInput(); return;
    default: OnMouseAndKeyboardInput(); return;
  }
}

void InputDeviceActivation::Show(bool shown) { Object().SetActive(shown); }
void InputDeviceVisibility::Show(bool shown) { Find<UiGroup>()->SetAlpha(shown ? 1 : 0); }
