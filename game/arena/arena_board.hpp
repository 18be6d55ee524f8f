// The store's board of the best arena scores.
#pragma once
#include <string_view>

#include "engine/core/core.hpp"

namespace ArenaBoard {
std::string_view Id();
Task<> Show(Name pauser);  // opens the store's own screen; fails if nobody is signed in
}  // namespace ArenaBoard
