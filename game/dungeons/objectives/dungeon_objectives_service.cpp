// The objectives of the current run. How they are found is in picked_objectives.cpp.
#include "game/dungeons/objectives/dungeon_objectives_service.hpp"

#include "engine/core/start_up.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/hooks/services/i_dungeon_plans.hpp"
#include "game/dungeons/logic/plan/objective_picker.hpp"
#include "game/dungeons/objectives/content/dungeon_objective_content.hpp"
#include "game/dungeons/run/dungeon_end_trial.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

START_UP(Services, &DungeonObjectivesService::StaticInitialize);

// May run again. The old service's set-up is cancelled before the service is destroyed, because
// SetUpRun checks its token before it writes the run's objectives. The static pointer owns the
// service, and both public references are set anew each time.
void DungeonObjectivesService::StaticInitialize() {
  static std::unique_ptr<DungeonObjectivesService> theService;
  if (theService) theService->_runSetUp.Cancel();
  theService = std::make_unique<DungeonObjectivesService>();
  Instance = theService.get();
  DungeonServices::Objectives = theService.get();
}

DungeonRunEventBus& DungeonObjectivesService::Events() { return DungeonRunEvents::Bus(); }

// Null before the first run with a dungeon. EndRun leaves _runDungeon alone, so the definitions of
// a finished run can still be found.
Ref<const DungeonObjectivePool> DungeonObjectivesService::RunPool() const {
  return _runDungeon ? _runDungeon->Objectives : nullptr;
}

Ref<const DungeonObjectiveDefinition> DungeonObjectivesService::Definition(std::string_view id) const {
  const auto pool = RunPool();
  return pool ? pool->Find(id) : nullptr;
}

// How a run begins and ends

void DungeonObjectivesService::BeginRun(Ref<DungeonLevelStageSettings> stage) {
  EndRun();
  // EndRun keeps the finished run for readers. It is dropped here, so that there is no current run
  // during set-up or on the endless floor.
  _run = nullptr;
  if (stage && stage->IsEndless()) return;  // the endless floor has no objectives
  _runSetUp = CancelSource::New();
  SetUpRun(stage, _runSetUp).Detach();
}

void DungeonObjectivesService::EndRun() {
  // Stops a set-up that is still waiting for its objectives. In that case there is no run yet, and
  // nothing to drain.
  std::exchange(_runSetUp, {}).Cancel();
  if (!_run) return;
  // Reports what the run has queued before it stops receiving events.
  Drain();
  Events().Unsubscribe(_run.get());
}

// Returns objectives that suit any stage, for one whose own couldn't be picked. Without a pool only `Clear` is set.
static StageObjectives FallbackObjectives(const ObjectivePool* pool, StageKey key) {
  ObjectiveRunContext rooms;
  DungeonRunEvents::Layout().FillContext(rooms);
  // Without a plan only the stage and the number of counted blocks are known. The other facts keep
  // their defaults.
  StageFacts facts;
  facts.Stage = key;
  facts.Blocks = rooms.CountedBlockGuids ? int(rooms.CountedBlockGuids->size()) : 0;
  auto make = [&](const std::optional<ObjectiveSpec>& spec) {
    constexpr bool IsFallback = true;
    return spec ? ObjectivePicker::Make(*spec, facts, key.Floor, IsFallback) : PickedObjective();
  };
  return {.Stage = key,
          .Clear = ObjectivePicker::FallbackClear(pool, facts, key.Floor),
          .Exploration = pool ? make(pool->FallbackExploration) : PickedObjective(),
          .Trial = pool ? make(pool->FallbackTrial) : PickedObjective()};
}

Task<> DungeonObjectivesService::SetUpRun(Ref<DungeonLevelStageSettings> stage, CancelToken token) {
  const StageKey key = DungeonRunLayout::KeyOf(stage);
  // Set before the wait below, so RunPool already answers for the new dungeon while its objectives
  // are being fetched.
  _runDungeon = stage && stage->Level ? stage->Level->Dungeon : nullptr;
  std::optional<StageObjectives> picked;
  // An exception leaves `picked` empty, so the run gets fallback objectives instead of none.
  try {
    picked = co_await GetObjectivesAsync(_runDungeon, key, token);
  } catch (const std::exception& error) { Log::Exception(error); }
  // The run may have ended, or another may have begun, during the wait. This must come before
  // _runObjectives is written, or an outdated set-up would overwrite the objectives of the newer
  // run.
  if (token.Cancelled() || !DungeonHooks::IsRunActive()) co_return;

  const auto pool = RunPool();
  _runObjectives = picked ? *picked : FallbackObjectives(pool ? &pool->Pool() : nullptr, key);
  StartRun(key);
}

void DungeonObjectivesService::StartRun(StageKey key) {
  const auto stage = DungeonServices::Plans ? DungeonServices::Plans->CurrentStage() : nullptr;
  // A plan for another stage is ignored. The run then starts without a prediction and without
  // activating content.
  const auto plan = stage && stage->Key == key ? stage : nullptr;
  const ObjectiveRunContext context = ContextOf(key, plan.get());
  if (plan) Guarded([&] { DungeonObjectiveContent::Activate(plan, *context.Objectives); });

  const auto run = std::make_shared<ObjectiveRun>(context, plan ? &plan->Prediction : nullptr);
  const Ref<Player> hero = Facade::Player;
  run->OnRunStarted(
      {.Stage = key, .Time = DungeonHooks::RunStartTime, .PlayerMaxHp = hero ? float(hero->Health()->MaxValue()) : 0});
  // The hero may have entered blocks and resolved slots while the objectives were being fetched,
  // or before Force restarted the run. They are replayed with the current time, and before
  // subscribing, so that the bus can't deliver an event in between.
  for (const Guid& block : DungeonRunEvents::EnteredBlocks()) run->OnBlockEntered({Time::Now(), block});
  for (const Guid& slot : DungeonRunEvents::ResolvedSlots()) run->OnSlotResolved({Time::Now(), slot});
  // Must be set before Drain, which reports the changes of _run, here those caused by the start
  // and the replay.
  _run = run;
  Events().Subscribe(run);
  Drain();
}

ObjectiveRunContext DungeonObjectivesService::ContextOf(StageKey key, const StagePlan* plan) const {
  // Forced picks are applied here as well as in GetObjectivesAsync, because Force restarts the run
  // without fetching its objectives again.
  ObjectiveRunContext context{.Stage = key, .Objectives = ApplyForced(_runObjectives)};
  // The set is never freed, so this pointer needs no owner. The set changes during the run.
  context.HeldSlotGuids = {std::shared_ptr<const void>(), &DungeonRunEvents::HeldSlots()};
  if (_runDungeon && DungeonServices::Meta) context.DailyChests = DungeonServices::Meta->DailyChests(_runDungeon);
  // Without a pool the context keeps its own default windows.
  if (const auto pool = RunPool()) {
    context.BlockKillWindowSeconds = pool->BlockKillWindowSeconds;
    context.MultikillWindowSeconds = pool->MultikillWindowSeconds;
  }
  context.EndTrialDone = plan && DungeonEndTrial::IsDone();
  DungeonRunEvents::Layout().FillContext(context);
  return context;
}

// Progress

void DungeonObjectivesService::Drain() {
  if (!_run) return;
  const auto run = _run;  // a listener may begin another run
  // Each report is guarded on its own, so a listener that throws doesn't keep the later changes
  // from being reported.
  for (const ObjectiveChange& change : run->DrainChanges()) Guarded([&] { Report(*run, change); });
}

void DungeonObjectivesService::Report(const ObjectiveRun& run, const ObjectiveChange& change) {
  ProgressChanged.Raise(change);
  if (change.Kind == ObjectiveChangeKind::Won) StarWon.Raise(run.Stage(), run.GetPick(change.Slot));
  if (change.Kind == ObjectiveChangeKind::Failed) ObjectiveFailed.Raise(run.Stage(), run.GetPick(change.Slot));
}

// Forced objectives

void DungeonObjectivesService::Force(ObjectiveSlot slot, PickedObjective pick) {
  if (!_run) return;
  // The key includes the stage, so other stages keep their objectives. A second pick for the same
  // slot replaces the first.
  _forced[{_run->Stage(), slot}] = std::move(pick);
  RestartRun();
}

// Needs a current run. The old one is unsubscribed first, because StartRun replaces _run. Progress
// begins anew, apart from the entered blocks and resolved slots that StartRun replays.
void DungeonObjectivesService::RestartRun() {
  Events().Unsubscribe(_run.get());
  StartRun(_run->Stage());
}

// Works on a copy, so floors kept in memory never contain forced picks.
StageObjectives DungeonObjectivesService::ApplyForced(StageObjectives source) const {
  for (const auto& [place, pick] : _forced) {
    const auto& [stage, slot] = place;
    if (stage != source.Stage) continue;
    (slot == ObjectiveSlot::Clear         ? source.Clear
     : slot == ObjectiveSlot::Exploration ? source.Exploration
                                          : source.Trial) = pick;
  }
  return source;
}
