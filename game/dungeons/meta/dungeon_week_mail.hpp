// The rewards that the hero had earned in a week, but not claimed before it ended, come to him by mail. The week is
// kept in his save until its letter could be written.
#pragma once
#include <string>

#include "engine/core/ref.hpp"
#include "game/dungeons/logic/week/week_leftover.hpp"

class DungeonProgress;
class DungeonRewardsTable;
struct CharacterStorage;
struct PendingDungeonWeek;

// Dungeons are identified by the texts of their GUIDs.
namespace DungeonWeekMail {
// Clears the progress if it belongs to another cycle, and mails the unclaimed rewards of past cycles. Returns whether
// the progress was cleared.
bool EnsureCycle(DungeonProgress& progress, int cycleId, CharacterStorage& hero, const std::string& dungeon,
                 Ref<const DungeonRewardsTable> table);

void Keep(CharacterStorage& hero, const std::string& dungeon, const WeekLeftover& week);
// Returns how many letters were sent.
int SendPending(CharacterStorage& hero, const std::string& dungeon, const DungeonRewardsTable& table);

WeekLeftover ToLeftover(const PendingDungeonWeek& week);
std::string WeekRange(int cycle, const DungeonRewardsTable& table);  // "March 2 – 8"
}  // namespace DungeonWeekMail
