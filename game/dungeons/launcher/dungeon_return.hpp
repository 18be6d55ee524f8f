// Where the hero left the world for a dungeon, and comes back to.
#pragma once
#include <optional>

#include "game/dungeons/logic/run/return_point.hpp"

// Of the hero who is played.
namespace DungeonReturn {
std::optional<DungeonReturnPoint> TryGetThisLaunch();  // one of an earlier run of the program is forgotten
void Clear();
}  // namespace DungeonReturn
