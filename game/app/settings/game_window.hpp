// The size of the game's window, where the system tells it.
#pragma once
#include "engine/math/vector.hpp"

namespace GameWindow {
Vec2Int Size();  // in pixels; zeros anywhere but on Android, and if it can't be told
}
