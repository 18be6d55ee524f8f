// The latest day that a synchronised clock has ever shown. All heroes share it, so none can go back before it.
#pragma once
#include <optional>

#include "game/dungeons/logic/dungeon_date.hpp"

namespace DungeonTrustedDateStore {
std::optional<DungeonDate> Date();  // nullopt if none is saved, or a number that is no day
void SetDate(DungeonDate day);
void Clear();
}  // namespace DungeonTrustedDateStore
