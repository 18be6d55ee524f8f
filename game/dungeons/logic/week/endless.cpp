/*
 * Works out the seed and enemy level of endless stages, and drives one descent through them.
 * `EndlessRun` hands every stage it enters to `EndlessRecord`, which writes to its store only when
 * that stage is deeper than the stored one. A stage's layout has to reach `Planned` before
 * `Continue` for the next stage to know where the hero came from.
 */
#include "game/dungeons/logic/week/endless.hpp"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "game/dungeons/logic/hash64.hpp"

namespace {
constexpr int MaxInt = std::numeric_limits<int>::max();

void CheckStage(int stage) {
  if (stage < 1) throw std::out_of_range("stage");
}
}  // namespace

StageKey EndlessRules::Stage(int stage) {
  CheckStage(stage);
  return {StageKey::EndlessFloor, stage};
}

uint64_t EndlessRules::StageSeed(uint64_t runSeed, int stage) {
  CheckStage(stage);
  return Hash64::Of("endless", runSeed, "stage", stage);
}

int EndlessRules::EnemyLevel(int floor8Level, int stage, const EndlessSettings& settings) {
  CheckStage(stage);
  // The 64-bit product can't overflow. From floor level 80 with 2 levels per stage, stage 11 gives
  // 10 * 2 + 80 = 100, which a maximum of 90 cuts to 90.
  int64_t level = int64_t(stage - 1) * settings.EnemyLevelsPerStage + floor8Level;
  int64_t highest = settings.MaxEnemyLevel > 0 ? settings.MaxEnemyLevel : MaxInt;
  return int(std::clamp<int64_t>(level, std::numeric_limits<int>::min(), highest));
}

bool EndlessRules::IsUnlocked(const DungeonProgress& progress) { return progress.IsCompleted(UnlockStage); }

EndlessRecord::EndlessRecord(std::shared_ptr<IEndlessRecordStore> store) : _store(std::move(store)) {
  if (!_store) throw std::invalid_argument("store");
}

int EndlessRecord::Deepest() const { return std::max(0, _store->DeepestStage()); }

bool EndlessRecord::Submit(int stageReached) {
  if (stageReached <= Deepest()) return false;
  _store->SetDeepestStage(stageReached);
  return true;
}

EndlessRun::EndlessRun(uint64_t runSeed, EndlessRecord record) : _record(std::move(record)), _runSeed(runSeed) {
  Enter(1);
}

void EndlessRun::Enter(int stage) {
  _stage = stage;
  _record.Submit(stage);
}

void EndlessRun::Planned(std::shared_ptr<const Layout> layout) { _planned = std::move(layout); }

bool EndlessRun::Continue() {
  if (IsOver() || _stage == MaxInt) return false;
  // Leaves `_planned` null, so a stage that never gets a layout can't pass on an older one.
  _stageBefore = std::exchange(_planned, nullptr);
  Enter(_stage + 1);
  return true;
}

bool EndlessRun::End(RunEndReason reason) {
  if (IsOver()) return false;
  _endReason = reason;
  _record.Submit(_stage);
  return true;
}
