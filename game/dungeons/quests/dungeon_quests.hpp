// Moves the quests of the dungeons on: the key of the locked door, and the day's work behind it.
#pragma once
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/core/task.hpp"
#include "game/core/observable_property.hpp"
#include "game/dungeons/logic/week/door_quest_flow.hpp"

class DungeonSettings;
struct Reward;

// Which bounty a day's work is paid with.
class DungeonQuestsSettings : public Asset {
 public:
  static constexpr std::string_view Address = "DungeonQuestsSettings";
  int DailyRewardFloor = 1, DailyRewardTier = 2;  // the tier counts from 0

  void Describe(Fields& f) override;
};

// Without a hero, or for a dungeon that no quest leads to, these do nothing.
namespace DungeonQuests {
inline constexpr std::string_view AskTalk = "ask", KeyTalk = "key", DailyTalk = "daily";  // what the person speaks of

// The door
void DoorLocked(Ref<DungeonSettings> dungeon);    // the hero stood before it without its key
void WindowOpened(Ref<DungeonSettings> dungeon);  // he may enter
DoorQuestBranch DoorBranch(Ref<DungeonSettings> dungeon);
void AskHeard(Ref<DungeonSettings> dungeon);
Task<> KeyHeardAsync(Ref<DungeonSettings> dungeon);  // ends when he has seen the key

// The day's work
bool CanClaimDaily(Ref<DungeonSettings> dungeon);
Task<> ClaimDailyAsync(Ref<DungeonSettings> dungeon);
Task<std::vector<Reward>> LoadDailyRewardsAsync(Ref<DungeonSettings> dungeon);  // empty if none can be given

// How many lines of a talk the hero has heard. Only with a hero and a dungeon.
ObservableProperty<int>& TalkProgress(const DungeonSettings& dungeon, std::string_view branch);

// By the start of play
void GameplayStarted();
int MigrateDoorQuests();  // for saves that are older than these quests; how many have begun
}  // namespace DungeonQuests
