// Asks whether the player wants to leave a dungeon before its end, and remembers by what way he did.
#pragma once
#include <cstdint>
#include <optional>

#include "engine/core/task.hpp"

enum class DungeonLeaveWay : uint8_t { Teleport, Settings, Gate };

namespace DungeonLeaveConfirmation {
Task<bool> AskAsync(DungeonLeaveWay way);
std::optional<DungeonLeaveWay> TakeConfirmed();  // once
}  // namespace DungeonLeaveConfirmation
