// Reports killed bosses, finished quests and arena runs to the store. The save notes what was reported, so what happens
// while nobody is signed in is reported later, except for quests that repeat, ascension guides, and all arena runs but
// the best one.
#pragma once
#include <string_view>

#include "engine/core/core.hpp"

class Arena;
class BossRewards;
class GameStatsReporter;
struct CharacterStorage;
struct GameStatsEvent;
struct Quest;

class LastingRecords : public Entity {
 public:
  LastingRecords(GameStatsReporter& reporter);

  void SendMissed();  // reports what is missing, for saves that are resolved with the cloud

 private:
  void OnBossDefeated(BossRewards& boss);
  void OnArenaRunEnded(Arena& arena);
  void OnQuestUpdated(Quest& quest);

  // These return whether the event was recorded for the store.
  bool SendBossDefeated(CharacterStorage& hero, std::string_view bossId);
  bool SendQuestCompleted(CharacterStorage& hero, Quest& quest);
  bool SendArenaScore(const GameStatsEvent& run, int score);

  void SendMissedBosses(CharacterStorage& hero);
  void SendMissedQuests(CharacterStorage& hero);
  Task<> SendMissedArenaScore();

  GameStatsReporter& _reporter;
  bool _arenaScoreLoading = false;
};
