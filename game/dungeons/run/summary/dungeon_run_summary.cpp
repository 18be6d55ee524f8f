/*
 * Builds a summary when a run ends and publishes it as Last. OnRunStarted stores the stage's
 * record as it was before the run, and OnRunEnded then gathers the time, objectives and stars and
 * checks whether that record was beaten. The two share recordAtStart, so the comparison holds only
 * if the start was noticed first.
 */
#include "game/dungeons/run/summary/dungeon_run_summary.hpp"

#include "engine/core/start_up.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_objectives.hpp"
#include "game/dungeons/meta/dungeon_meta_service.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"

namespace {
StageRecord recordAtStart;

std::optional<DungeonProgress> ProgressIn(Ref<DungeonSettings> dungeon) {
  return DungeonServices::Meta ? DungeonServices::Meta->For(dungeon) : std::nullopt;
}

void TakeObjectives(DungeonRunSummary& summary) {
  const auto run = DungeonServices::Objectives ? DungeonServices::Objectives->CurrentRun() : nullptr;
  // If the objectives belong to another stage, picks and states keep their defaults.
  if (!run || run->Stage() != summary.Key) return;
  for (const ObjectiveSlot slot : {ObjectiveSlot::Clear, ObjectiveSlot::Exploration, ObjectiveSlot::Trial}) {
    summary.Picks.at(size_t(slot)) = run->GetPick(slot);
    summary.States.at(size_t(slot)) = run->GetProgress(slot).State;
  }
}

void TakeProgress(DungeonRunSummary& summary) {
  const auto meta = DungeonServices::Meta.As<DungeonMetaService>();
  summary.WeekHasEnded = meta && meta->HasWeekOfRunEnded(summary.Dungeon());
  // Leaves CycleStars empty and NewRecord false.
  if (summary.WeekHasEnded) return;
  if (const auto progress = ProgressIn(summary.Dungeon())) summary.CycleStars = progress->Stars(summary.Key);
  // Uses the record from the start, so the run is never compared with its own result. With 300 s
  // before, 280 s is a record and 300 s isn't; with none, any completed run is.
  const bool isFaster = !recordAtStart.BestSeconds || summary.Seconds < *recordAtStart.BestSeconds;
  summary.NewRecord = summary.Reason == RunEndReason::Completed && isFaster;
}

void OnRunStarted(DungeonLevelStageSettings& stage) {
  // Cleared before the returns, otherwise a stage without progress would be measured against the
  // record of an earlier one.
  recordAtStart = {};
  if (stage.IsEndless() || !stage.Level) return;
  if (const auto progress = ProgressIn(stage.Level->Dungeon))
    recordAtStart = progress->Record(DungeonPlans::KeyFor(&stage));
}

void OnRunEnded(Ref<DungeonLevelStageSettings> stage, RunEndReason reason) {
  if (!stage || !stage->Level || reason == RunEndReason::Abandoned) return;
  if (DungeonServices::Objectives) DungeonServices::Objectives->Drain();
  const auto summary = Make<DungeonRunSummary>();
  summary->Stage = stage;
  summary->Key = DungeonPlans::KeyFor(stage);
  summary->Reason = reason;
  summary->Seconds = DungeonHooks::RunElapsedSeconds();
  summary->IsEndless = stage->IsEndless();
  // An endless run gets no objectives, stars or record in its summary.
  if (summary->IsEndless)
    summary->EndlessDeepest = DungeonEndless::DeepestOf(summary->Dungeon());
  else
    Guarded([&] {
      TakeObjectives(*summary);
      TakeProgress(*summary);
    });
  // Set last, when the summary is filled. As each run makes a new object, a window that still
  // holds the old one sees no change.
  DungeonRunSummary::Last = summary;
}

START_UP(ResetStatics, [] {
  DungeonRunSummary::Last = nullptr;
  recordAtStart = {};
});
START_UP(BeforeFirstScene, [] {
  DungeonHooks::RunStarted.Add(&OnRunStarted);
  DungeonHooks::RunEnded.Add(&OnRunEnded);
});
}  // namespace

Ref<DungeonSettings> DungeonRunSummary::Dungeon() const {
  return Stage && Stage->Level ? Stage->Level->Dungeon : nullptr;
}

bool DungeonRunSummary::HasObjectives() const {
  return std::ranges::any_of(Picks, [](const PickedObjective& pick) { return bool(pick); });
}
