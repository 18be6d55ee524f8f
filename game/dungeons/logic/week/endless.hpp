// The endless descent on the ninth floor: what it needs, how its stages are seeded, how strong its enemies grow, and
// how deep the hero has come.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>

#include "game/dungeons/logic/layout/layout.hpp"
#include "game/dungeons/logic/run/run_events.hpp"
#include "game/dungeons/logic/stage_key.hpp"
#include "game/dungeons/logic/week/dungeon_progress.hpp"

struct EndlessSettings {
  int EnemyLevelsPerStage = 1;
  int MaxEnemyLevel = 0;  // below 1: no limit
};

// Stages count from 1; a smaller one throws std::out_of_range.
namespace EndlessRules {
constexpr StageKey UnlockStage{StageKey::Floors, StageKey::StagesPerFloor};

StageKey Stage(int stage);
uint64_t StageSeed(uint64_t runSeed, int stage);
int EnemyLevel(int floor8Level, int stage, const EndlessSettings& settings);
bool IsUnlocked(const DungeonProgress& progress);  // has to be earned anew in each cycle
}  // namespace EndlessRules

class IEndlessRecordStore {
 public:
  virtual ~IEndlessRecordStore() = default;
  virtual int DeepestStage() const = 0;
  virtual void SetDeepestStage(int stage) = 0;
};

// The deepest endless stage that the hero has entered in a dungeon; 0 before the first.
class EndlessRecord {
 public:
  explicit EndlessRecord(std::shared_ptr<IEndlessRecordStore> store);

  int Deepest() const;
  bool Submit(int stageReached);  // whether it is a new record

 private:
  std::shared_ptr<IEndlessRecordStore> _store;
};

// One descent, from stage 1 until it ends. A stage counts for the record as soon as it is entered.
class EndlessRun {
 public:
  EndlessRun(uint64_t runSeed, EndlessRecord record);

  uint64_t RunSeed() const { return _runSeed; }
  int Stage() const { return _stage; }
  uint64_t StageSeed() const { return EndlessRules::StageSeed(_runSeed, _stage); }
  int DeepestReached() const { return _stage; }
  bool IsOver() const { return _endReason.has_value(); }
  std::optional<RunEndReason> EndReason() const { return _endReason; }

  // The layout of the previous stage; null if none was played. Its exit decides how the hero arrives in this one.
  const std::shared_ptr<const Layout>& StageBefore() const { return _stageBefore; }

  void Planned(std::shared_ptr<const Layout> layout);  // the current stage's layout
  bool Continue();                                     // one stage deeper; false once the run is over
  bool End(RunEndReason reason);

 private:
  void Enter(int stage);

  EndlessRecord _record;
  uint64_t _runSeed;
  int _stage = 0;
  std::optional<RunEndReason> _endReason;
  std::shared_ptr<const Layout> _planned, _stageBefore;
};
