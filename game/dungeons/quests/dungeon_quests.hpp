// Advances the quests of the dungeons: getting the key of the locked door, and the daily quest behind it.
#pragma once
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/core/task.hpp"
#include "game/core/observable_property.hpp"
#include "game/dungeons/logic/week/door_quest_flow.hpp"

class DungeonSettings;
struct Reward;

// Which bounty is the reward of a daily quest.
class DungeonQuestsSettings : public Asset {
 public:
  static constexpr std::string_view Address = "DungeonQuestsSettings";
  int DailyRewardFloor = 1, DailyRewardTier = 2;  // the tier counts from 0

  void Describe(Fields& f) override;
};

// Without a hero, or for a dungeon that no quest leads to, these change no quest.
namespace DungeonQuests {
inline constexpr std::string_view AskTalk = "ask", KeyTalk = "key", DailyTalk = "daily";  // for TalkProgress

// The door
void DoorLocked(Ref<DungeonSettings> dungeon);    // the hero tried to open it without its key
void WindowOpened(Ref<DungeonSettings> dungeon);  // the dungeon's window, which the hero sees once he may enter
DoorQuestBranch DoorBranch(Ref<DungeonSettings> dungeon);
void AskHeard(Ref<DungeonSettings> dungeon);
Task<> KeyHeardAsync(Ref<DungeonSettings> dungeon);  // gives the hero the key, and ends when he has seen it

// The daily quest
bool CanClaimDaily(Ref<DungeonSettings> dungeon);
Task<> ClaimDailyAsync(Ref<DungeonSettings> dungeon);
Task<std::vector<Reward>> LoadDailyRewardsAsync(Ref<DungeonSettings> dungeon);  // empty if none can be given

// How many lines of a talk the hero has heard. Call it only while a hero is loaded.
ObservableProperty<int>& TalkProgress(const DungeonSettings& dungeon, std::string_view branch);

// Called when play starts
void GameplayStarted();
int MigrateDoorQuests();  // for saves that are older than these quests; returns how many quests it has begun
}  // namespace DungeonQuests
