// The store's board of the best arena scores.
#pragma once
#include <string_view>

#include "engine/core/core.hpp"

namespace ArenaBoard {
std::string_view Id();
Task<> Show(Name pauser);  // the store's own screen, while the game is paused; fails if nobody is signed in
}  // namespace ArenaBoard
