// Opens the map at the door of a dungeon, for the quick menu.
#pragma once
#include <optional>

#include "engine/core/task.hpp"
#include "engine/math/vector.hpp"

class DungeonSettings;

namespace QuickMenuMap {
std::optional<Vec3> TryGetDoorPosition(Ref<DungeonSettings> dungeon);
Task<> OpenAtDungeonAsync(Ref<DungeonSettings> dungeon);  // at the hero if the door isn't known
}  // namespace QuickMenuMap
