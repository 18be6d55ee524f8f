// Asks whether the player wants to leave a dungeon before its end, and remembers how he chose to leave.
#pragma once
#include <cstdint>
#include <optional>

#include "engine/core/task.hpp"

enum class DungeonLeaveWay : uint8_t { Teleport, Settings, Gate };

namespace DungeonLeaveConfirmation {
Task<bool> AskAsync(DungeonLeaveWay way);
std::optional<DungeonLeaveWay> TakeConfirmed();  // returns the confirmed way once, and then nullopt
}  // namespace DungeonLeaveConfirmation
