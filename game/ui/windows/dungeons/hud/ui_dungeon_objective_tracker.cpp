/*
 * Polls the launcher for the stage and the service for the run in each frame, and reacts when they
 * change. A new stage rewrites the floor label; a new run goes through Bind, which sets titles and
 * stars and refreshes the rows. Between binds, the service's events refresh single rows, show the
 * toast and play sounds, while TickClocks refreshes the timed rows. Rows, picks and titles share
 * one slot index, and a compact row mirrors the full row with the same index.
 */
#include "game/ui/windows/dungeons/hud/ui_dungeon_objective_tracker.hpp"

#include <fmt/format.h>

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/dungeons/objectives/dungeon_objectives_service.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"
#include "game/ui/windows/dungeons/hud/ui_dungeon_star_toast.hpp"
#include "game/ui/windows/dungeons/parts/ui_dungeon_modifier_list.hpp"
#include "game/ui/windows/dungeons/parts/ui_dungeon_objective_line.hpp"

REGISTER_TYPE(UIDungeonObjectiveTracker);

void UIDungeonObjectiveTracker::Describe(Fields& f) {
  f("lines", _lines);
  f("compactLines", _compactLines);
  f("floorStage", _floorStage);
  f("modifiers", _modifiers);
  f("toast", _toast);
}

void UIDungeonObjectiveTracker::OnFirstFrame() {
  const auto stage = Facade::DungeonMode->SelectedDungeonLevelStage();
  ShowStage(stage);
  if (stage && stage->Level && _modifiers) ShowModifiers(*stage);
  // The rows start with unset titles; Bind fills them once the service has a run.
  for (size_t i = 0; i < _lines.size(); ++i) SetObjective(i, {});

  _service = DungeonObjectivesService::Instance;
  if (!_service) return;
  _service->ProgressChanged.Add(this, &UIDungeonObjectiveTracker::OnProgressChanged);
  _service->StarWon.Add(this, &UIDungeonObjectiveTracker::OnStarWon);
  _service->ObjectiveFailed.Add(this, &UIDungeonObjectiveTracker::OnObjectiveFailed);
  // Set only if there are both a service and a stage with a level. Without a pool OnFrame doesn't
  // bind, so _run stays null and the rows stay without titles.
  if (stage && stage->Level) _pool = stage->Level->Dungeon->Objectives;
}

void UIDungeonObjectiveTracker::ShowStage(Ref<DungeonLevelStageSettings> stage) {
  _shownStage = stage;
  if (!stage || !stage->Level || !_floorStage) return;
  _floorStage->Subscribe(stage->IsEndless()
                             ? DungeonUIText::EndlessStage(stage->Stage)
                             : DungeonUIText::Key("Dungeon Floor Stage", stage->Level->Level, stage->Stage));
}

void UIDungeonObjectiveTracker::ShowModifiers(const DungeonLevelStageSettings& stage) const {
  _modifiers->Object().SetActive(!stage.IsEndless());
  if (!stage.IsEndless()) _modifiers->ShowAsync(stage.Level->Dungeon, stage.Level->Level).Detach();
}

void UIDungeonObjectiveTracker::OnFrame() {
  const auto stage = Facade::DungeonMode->SelectedDungeonLevelStage();
  // Comes before Bind, because CycleStars takes the dungeon from _shownStage. When no stage is
  // selected, the last one stays shown.
  if (stage && stage != _shownStage) ShowStage(stage);

  const auto run = _service ? _service->CurrentRun() : nullptr;
  // A run that has ended counts as a change, too: Bind then gets null and clears the titles.
  if (run != _run && _pool) Bind(run);
  if (_run) TickClocks();
}

void UIDungeonObjectiveTracker::Bind(std::shared_ptr<const ObjectiveRun> run) {
  _run = run;
  _titles = {};
  // The run and its stars must be set before the loop, since Refresh reads both.
  _cycleStars = run ? CycleStars(run->Stage()) : StarMask::None;
  for (size_t i = 0; i < _lines.size(); ++i) {
    // There are three titles, however many rows there are: a fourth row, with index 3, gets an
    // unset title.
    if (run && i < _titles.size()) {
      const PickedObjective& pick = run->GetPick(ObjectiveSlot(i));
      // An empty pick, or an id that isn't in the pool, leaves the title unset.
      if (const auto definition = pick ? _pool->Find(pick.Id) : nullptr)
        _titles[i] = DungeonUIText::Objective(definition->Title, pick);
    }
    SetObjective(i, i < _titles.size() ? _titles[i] : LocString());
    Refresh(i);
  }
}

StarMask UIDungeonObjectiveTracker::CycleStars(StageKey stage) const {
  if (!_shownStage || !_shownStage->Level || !DungeonServices::Meta) return StarMask::None;
  const auto progress = DungeonServices::Meta->For(_shownStage->Level->Dungeon);
  return progress ? progress->Stars(stage) : StarMask::None;
}

// The rows

template <class F> void UIDungeonObjectiveTracker::ForEachLine(size_t index, F show) const {
  // The full row must exist, as at() throws for a bad index. The compact row may be missing.
  show(*_lines.at(index));
  if (index < _compactLines.size()) show(*_compactLines[index]);
}

void UIDungeonObjectiveTracker::SetObjective(size_t index, const LocString& title) const {
  ForEachLine(index, [&](UIDungeonObjectiveLine& line) { line.SetObjective(title); });
}

void UIDungeonObjectiveTracker::Refresh(size_t index) const {
  // An event may come before Bind has set a run, and a slot may have no row: with two rows, index
  // 2 ends here.
  if (!_run || index >= _lines.size()) return;
  const auto slot = ObjectiveSlot(index);
  const ObjectiveProgress progress = _run->GetProgress(slot);
  // A star from earlier stays lit even while its objective is in progress again or has failed in
  // this run.
  const bool isLit = progress.State == ObjectiveState::Won || Has(_cycleStars, slot);
  // Only an objective in progress has a text. It points into _text, which the next call of
  // ProgressText overwrites, so it must be handed to the rows before that.
  const auto text =
      progress.State == ObjectiveState::InProgress ? ProgressText(_run->GetPick(slot), progress) : std::string_view();
  ForEachLine(index, [&](UIDungeonObjectiveLine& line) {
    line.SetState(progress.State, isLit);
    line.SetProgress(text);
  });
}

std::string_view UIDungeonObjectiveTracker::ProgressText(const PickedObjective& pick,
                                                         const ObjectiveProgress& progress) const {
  _text.clear();
  const auto write = [&](auto... format) { fmt::format_to(std::back_inserter(_text), format...); };
  switch (pick.Kind) {
    case ObjectiveKind::OpenLastDoor:
    case ObjectiveKind::HiddenRoom:
    case ObjectiveKind::Vault:
    case ObjectiveKind::NoPotions:
    case ObjectiveKind::NoPlates:
    case ObjectiveKind::NoTrapDamage:
    // These kinds show no numbers; their text stays empty.
    case ObjectiveKind::VaultTimed: break;
    case ObjectiveKind::HpFloor: write(FMT_STRING("{}%"), progress.Current); break;
    case ObjectiveKind::DamageBudget: write(FMT_STRING("{}/{}%"), progress.Current, progress.Target); break;
    // Shows the time left: a target of 300 with 120 seconds elapsed gives the clock for 180.
    case ObjectiveKind::SpeedClear:
      _text = DungeonUIText::Clock(pick.Target - DungeonHooks::RunElapsedSeconds());
      break;
    // Progress beyond the target is capped: 12 of 10 is shown as 10/10.
    default: write(FMT_STRING("{}/{}"), std::min(progress.Current, progress.Target), progress.Target);
  }
  return _text;
}

void UIDungeonObjectiveTracker::TickClocks() {
  constexpr double Interval = 0.5;
  // Unscaled time keeps the refreshes coming when the game's time is slowed or stopped.
  const double now = Time::Now(Clock::Unscaled);
  if (now < _nextTimerRefresh) return;
  // After a refresh at 10.2 the next one comes at 10.7 or later. Events call Refresh directly and
  // don't wait for this.
  _nextTimerRefresh = now + Interval;
  for (size_t i = 0; i < _lines.size(); ++i)
    if (_run->GetPick(ObjectiveSlot(i)).Kind == ObjectiveKind::SpeedClear) Refresh(i);
}

// What is won and lost

void UIDungeonObjectiveTracker::OnStarWon(StageKey, const PickedObjective& pick) {
  const auto slot = size_t(pick.Slot);
  _cycleStars = _cycleStars | ToMask(pick.Slot);
  // The title is the one that Bind stored. A slot without a row gets the sound, but no toast.
  if (_toast && slot < _lines.size()) _toast->Show(_titles.at(slot));
  SoundManager::PlaySfx2D("AudioEffect-quest-completed").Detach();
}

void UIDungeonObjectiveTracker::OnObjectiveFailed(StageKey, const PickedObjective&) const {
  SoundManager::PlaySfx2D("AudioEffect-quest-failed").Detach();
}
