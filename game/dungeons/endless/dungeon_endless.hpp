// The endless run that is on: a descent through stages that are made while it lasts, until the hero dies or leaves.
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

  static inline Ptr<DungeonEndlessSettings> Settings;      // of the run that is on, or of the last one
  static inline std::shared_ptr<EndlessRun> Run, LastRun;  // at most one of them is there
  static inline int RecordBeforeRun = 0;                   // the hero's deepest stage when the run began
  static inline Event<EndlessRun&> RunStarted, StageEntered, RunEnded;

  static bool IsRunning() { return Run && !Run->IsOver(); }

  static bool IsEndless(Ref<DungeonLevelStageSettings> stage);
  static StageKey KeyOf(Ref<DungeonLevelStageSettings> stage);
  static GuardedChestOdds ChestOdds(Ref<DungeonLevelStageSettings> stage, GuardedChestOdds ofSpot);

  static bool IsUnlocked(Ref<DungeonSettings> dungeon);  // in this cycle
  static EndlessRecord Record(Ref<DungeonSettings> dungeon);
  static int DeepestOf(Ref<DungeonSettings> dungeon);

  // Of the present stage, and never saved: what the hero knows of a block, and what lies beside the chests.
  static DungeonMapBlockCache& MapCache(const Guid& blockGuid);
  static ChestsContents& ChestContents();

  static uint64_t NewRunSeed();

  // Enters the dungeon. The stages before the first one count as reached.
  static Task<> StartAsync(Ref<DungeonSettings> dungeon, int startStage = 1, std::optional<uint64_t> runSeed = {});

  // By the launcher. They give the stage that is to be played now, which lives until the one after the next.
  static Ptr<DungeonLevelStageSettings> Begin(Ptr<DungeonEndlessSettings> settings, std::shared_ptr<EndlessRun> run);
  static Ptr<DungeonLevelStageSettings> Continue();  // none if the run can't go on
  static void End(RunEndReason reason);

  static void StaticInitialize();

 private:
  static Ptr<DungeonLevelStageSettings> EnterStage();
};
