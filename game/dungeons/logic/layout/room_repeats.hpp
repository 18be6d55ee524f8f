// Which blocks are copies of the same room, so that a stage doesn't show one room again and again.
#pragma once
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "game/dungeons/logic/layout/layout.hpp"

using RoomNames = std::set<std::string, std::less<>>;

namespace DeadEndRepeats {
std::string_view RoomOf(std::string_view blockName);  // the name without its copy number: "Hall" for "Hall-2"
int MostRepeats(const Layout& layout);                // of one dead-end room; caps don't count
}  // namespace DeadEndRepeats

namespace WalkThroughRepeats {
std::string RoomOf(std::string_view blockName);
RoomNames RoomsOf(const Layout& layout);

// The rooms that a stage should not repeat. Nullopt, not an empty set, if no stage lies before it on its floor, and in
// endless mode.
std::optional<RoomNames> RoomsBefore(StageKey stage, const Layout* stageBefore);
}  // namespace WalkThroughRepeats
