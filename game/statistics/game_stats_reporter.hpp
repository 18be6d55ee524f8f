// Turns what happens in the game into the store's statistics.
//
//   _reporter.Send({"chest_opened", {{"location", "world"}}});
#pragma once
#include "engine/core/core.hpp"
#include "game/platform/game_stats_provider.hpp"
#include "game/statistics/dungeon_statistics.hpp"
#include "game/statistics/kill_statistics.hpp"
#include "game/statistics/lasting_records.hpp"

class CraftingSchemaData;
class LootChest;
struct Storage;

class GameStatsReporter : public Entity {
 public:
  GameStatsReporter();

  // Records the event, which is uploaded within a minute. Returns false if recording throws an error, but true if the
  // event is lost because nobody is signed in: IGameStatsProvider::CanRecord returns false then.
  bool Send(const GameStatsEvent& gameEvent);
  void Upload();          // uploads at once
  int HeroLevel() const;  // the level of the hero who is played

 private:
  void FollowLevels();
  void OnItemCrafted(CraftingSchemaData& schema);
  void OnChestOpened(LootChest& chest);
  void SendProgress();
  Task<> SendProgressWhenInitialized();
  Task<> UploadLater();

  Ref<IGameStatsProvider> _gameStats;
  Ref<Storage> _storage;
  bool _uploadScheduled = false;
  CancelSource _uploadWait;

  KillStatistics _kills{*this};
  DungeonStatistics _dungeons{*this};
  LastingRecords _records;
};
