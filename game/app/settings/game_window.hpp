// The size of the game's window, where the system reports it.
#pragma once
#include "engine/math/vector.hpp"

namespace GameWindow {
Vec2Int Size();  // in pixels; zero if it is unknown: only Android reports it
}
