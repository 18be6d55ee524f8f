// What the store must hear of even if nobody is signed in when it happens: killed bosses, finished quests and the best
// score of the arena. The save notes what was reported, and the rest follows as soon as it can.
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

  void SendMissed();  // of the saves that are settled with their copies in the cloud

 private:
  void OnBossDefeated(BossRewards& boss);
  void OnArenaRunEnded(Arena& arena);
  void OnQuestUpdated(Quest& quest);

  // Whether the store has it now.
  bool SendBossDefeated(CharacterStorage& hero, std::string_view bossId);
  bool SendQuestCompleted(CharacterStorage& hero, Quest& quest);
  bool SendArenaScore(const GameStatsEvent& run, int score);

  void SendMissedBosses(CharacterStorage& hero);
  void SendMissedQuests(CharacterStorage& hero);
  Task<> SendMissedArenaScore();

  GameStatsReporter& _reporter;
  bool _arenaScoreLoading = false;
};
