// The kind of device that the player last really used.
#pragma once
#include "game/ui/kit/devices/input_device_change_handler.hpp"

// A press counts, or any touch. Sticks, the mouse's movement, Escape and the controls on the screen don't.
namespace ActiveInputDevice {
InputDeviceChangeHandler::DebugInputType Current();
inline Event<> Changed;  // at most once for an update of the input
}  // namespace ActiveInputDevice
