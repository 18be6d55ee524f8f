// Whether the player has switched the device's cloud drive off, on platforms that have one.
#pragma once
#include "engine/core/event.hpp"

namespace CloudDrive {
bool IsOff();
void Report(bool isOff);
inline Event<> IsOffChanged;
}  // namespace CloudDrive
