// The rewards that the hero had earned in a week, but not claimed before it ended, come to him by mail. A week waits in
// his save until they can be made out.
#pragma once
#include <string>

#include "engine/core/ref.hpp"
#include "game/dungeons/logic/week/week_leftover.hpp"

class DungeonProgress;
class DungeonRewardsTable;
struct CharacterStorage;
struct PendingDungeonWeek;

// Dungeons are known by the texts of their GUIDs.
namespace DungeonWeekMail {
// Moves the progress into this cycle. Says whether there was one before.
bool EnsureCycle(DungeonProgress& progress, int cycleId, CharacterStorage& hero, const std::string& dungeon,
                 Ref<const DungeonRewardsTable> table);

void Keep(CharacterStorage& hero, const std::string& dungeon, const WeekLeftover& week);
int SendPending(CharacterStorage& hero, const std::string& dungeon, const DungeonRewardsTable& table);  // how many

WeekLeftover ToLeftover(const PendingDungeonWeek& week);
std::string WeekRange(int cycle, const DungeonRewardsTable& table);  // "March 2 – 8"
}  // namespace DungeonWeekMail
