// The quest of a dungeon's locked door: ask about it, earn the trust of the one who has the key, receive the key, open
// the door.
#pragma once
#include <concepts>
#include <ranges>

#include "game/dungeons/logic/week/quest_step.hpp"

enum class DoorQuestStep { None, Ask, Trust, Key };
enum class DoorQuestBranch { None, Ask, Key };  // what the one with the key has to say

class IDoorQuestStore {
 public:
  virtual ~IDoorQuestStore() = default;
  virtual IQuestStep& Quest() = 0;
  virtual IQuestStep& AskAboutTheDoor() = 0;
  virtual IQuestStep& EarnTheTrust() = 0;
  virtual IQuestStep& ReceiveTheKey() = 0;
  virtual IQuestStep& OpenTheDoor() = 0;
  virtual bool KeyGiven() const = 0;
  virtual void SetKeyGiven(bool given) = 0;
};

// `trusted`: whether the player has earned the trust. Functions that change the quest and return a bool return whether
// they moved it on.
namespace DoorQuestFlow {
bool IsWaitingForTheNpc(IDoorQuestStore& quest);
DoorQuestBranch Branch(IDoorQuestStore& quest, bool trusted);
DoorQuestStep WaitingStep(IDoorQuestStore& quest);

bool DoorLocked(IDoorQuestStore& quest);  // the player has tried the locked door
void AskHeard(IDoorQuestStore& quest, bool trusted);
bool SyncTrust(IDoorQuestStore& quest, bool trusted);
bool KeyHeard(IDoorQuestStore& quest);  // true once: the caller hands over the key
bool WindowOpened(IDoorQuestStore& quest);

// Starts the quest in saves that are older than the quest, for a player who is trusted but has no key.
bool Migrate(IDoorQuestStore& quest, bool hasKey, bool trusted);

// Migrates every door (a quest store, has key, trusted) unless that was done before. Returns how many quests it
// started.
template <std::predicate IsDone, std::invocable MarkDone, std::ranges::input_range Doors>
int MigrateOnce(IsDone isDone, MarkDone markDone, Doors&& doors) {
  if (isDone()) return 0;
  int started = 0;
  for (auto&& [quest, hasKey, trusted] : doors) started += Migrate(quest, hasKey, trusted);
  markDone();
  return started;
}
}  // namespace DoorQuestFlow
