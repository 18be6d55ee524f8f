// The current endless run: a descent through stages that are created one by one, until the hero leaves, or dies and
// isn't revived.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/core.hpp"
#include "game/dungeons/logic/rooms/guarded_chests.hpp"
#include "game/dungeons/logic/week/endless.hpp"
#include "game/save/schema/dungeons/chest_contents.hpp"

class DungeonEndlessSettings;
class DungeonLevelStageSettings;
class DungeonSettings;
struct DungeonMapBlockCache;

struct DungeonEndless {
  DungeonEndless() = delete;

  static inline Ptr<DungeonEndlessSettings> Settings;      // of the current run, or of the last one
  static inline std::shared_ptr<EndlessRun> Run, LastRun;  // at most one of them is set
  static inline int RecordBeforeRun = 0;                   // the hero's deepest stage when the run began
  static inline Event<EndlessRun&> RunStarted, StageEntered, RunEnded;

  static bool IsRunning() { return Run && !Run->IsOver(); }

  static bool IsEndless(Ref<DungeonLevelStageSettings> stage);
  static StageKey KeyOf(Ref<DungeonLevelStageSettings> stage);
  static GuardedChestOdds ChestOdds(Ref<DungeonLevelStageSettings> stage, GuardedChestOdds ofSpot);

  static bool IsUnlocked(Ref<DungeonSettings> dungeon);  // in this cycle
  static EndlessRecord Record(Ref<DungeonSettings> dungeon);
  static int DeepestOf(Ref<DungeonSettings> dungeon);

  // `MapCache` returns the state of a block's objects and what the hero has seen of the block, `ChestContents` the loot
  // that he has left in opened chests. Both are for the current stage only, and never saved.
  static DungeonMapBlockCache& MapCache(const Guid& blockGuid);
  static ChestsContents& ChestContents();

  static uint64_t NewRunSeed();

  // Enters the dungeon at `startStage`. The stages before it count as reached.
  static Task<> StartAsync(Ref<DungeonSettings> dungeon, int startStage = 1, std::optional<uint64_t> runSeed = {});

  // Called by the launcher. Begin and Continue return the stage to be played now. It is valid until two more stages
  // have been created, or another run begins.
  static Ptr<DungeonLevelStageSettings> Begin(Ptr<DungeonEndlessSettings> settings, std::shared_ptr<EndlessRun> run);
  static Ptr<DungeonLevelStageSettings> Continue();  // null if the run can't go on
  static void End(RunEndReason reason);

  static void StaticInitialize();

 private:
  static Ptr<DungeonLevelStageSettings> EnterStage();
};
