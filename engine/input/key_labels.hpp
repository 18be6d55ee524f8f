// What is written on the keys of the player's own keyboard. Actions know keys by their places, in American names.
#pragma once
#include <string>

#include "engine/core/event.hpp"
#include "engine/input/control.hpp"

namespace KeyLabels {
inline std::string (*OfSystem)(Key key) = nullptr;  // the window's devices set it while they are there
inline Event<> Changed;                             // the player chose another layout

inline std::string Of(Key key) { return OfSystem ? OfSystem(key) : ""; }  // empty: as the control is called
}  // namespace KeyLabels
