// The kind of input device that the player used last.
#pragma once
#include "game/ui/kit/devices/input_device_change_handler.hpp"

// Only touches and presses of buttons and keys count, but not Escape or sticks. Pressing an on-screen control counts as
// a touch, not as a press of the gamepad button that it stands for.
namespace ActiveInputDevice {
InputDeviceChangeHandler::DebugInputType Current();
inline Event<> Changed;  // raised at most once per input update
}  // namespace ActiveInputDevice
