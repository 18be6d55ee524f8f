// The way from the quick menu to a dungeon: the map, at its door.
#pragma once
#include <optional>

#include "engine/core/task.hpp"
#include "engine/math/vector.hpp"

class DungeonSettings;

namespace QuickMenuMap {
std::optional<Vec3> TryGetDoorPosition(Ref<DungeonSettings> dungeon);
Task<> OpenAtDungeonAsync(Ref<DungeonSettings> dungeon);  // where it was left, if nobody knows the door
}  // namespace QuickMenuMap
