/*
 * Merges a cleared run's stars, time and completion into the progress.
 */
#include "game/dungeons/logic/week/stage_clear.hpp"

StarMask StageClear::Commit(DungeonProgress& progress, const ObjectiveRun& run, double seconds) {
  StageKey stage = run.Stage();
  if (!run.IsCleared() || !stage.IsValid()) return StarMask::None;

  StarMask before = progress.Stars(stage), after = before | run.WonThisRun();
  if (after != before) progress.Store().SetStars(stage, after);
  progress.SubmitClear(stage, seconds, run.WonThisRun());
  progress.MarkCompleted(stage);
  // `after` contains all of `before`, so the XOR leaves just the added stars: 011 over 001 returns
  // 010.
  return StarMask(int(after) ^ int(before));
}
