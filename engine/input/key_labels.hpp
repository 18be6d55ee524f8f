// What is printed on the keys of the player's own keyboard. Actions identify keys by their places on a US keyboard.
#pragma once
#include <string>

#include "engine/core/event.hpp"
#include "engine/input/control.hpp"

namespace KeyLabels {
inline std::string (*OfSystem)(Key key) = nullptr;  // set by NativeDevices while it exists
inline Event<> Changed;                             // the player chose another layout

inline std::string Of(Key key) { return OfSystem ? OfSystem(key) : ""; }  // empty: show the name of the control
}  // namespace KeyLabels
