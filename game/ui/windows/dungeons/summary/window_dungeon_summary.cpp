/*
 * Presents the result of a run and reports whether the player goes on. Initialize picks the
 * buttons, headings and rows by the mode: objectives for a stage or a failure, stages for a floor,
 * none for the endless modes. Rows are copies of one template, made on demand by Row and hidden by
 * HideRowsFrom when not needed. The answer travels through _completer: "Continue" sets true, and
 * closing in another way sets false.
 */
#include "game/ui/windows/dungeons/summary/window_dungeon_summary.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/launcher/dungeon_leave_confirmation.hpp"
#include "game/dungeons/objectives/dungeon_objective_pool.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"
#include "game/ui/windows/dungeons/parts/ui_dungeon_objective_line.hpp"

using DungeonUIText::Key;

REGISTER_TYPE(Window_DungeonSummary);

void Window_DungeonSummary::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("title", _title, Fill::Required);
  f("subtitle", _subtitle, Fill::Required);
  f("footer", _footer, Fill::Required);
  f("rowTemplate", _rowTemplate, Fill::Required);
  f("continue", _continue, Fill::Required);
  f("continueLabel", _continueLabel, Fill::Required);
  f("leave", _leave, Fill::Required);
  f("leaveLabel", _leaveLabel, Fill::Required);
  f("endlessMark", _endlessMark);
}

void Window_DungeonSummary::OnCreated() {
  KorvaneWindow::OnCreated();
  // "Continue" must set its answer before it calls Close. The first result counts, so this false
  // then comes too late to replace the true.
  Closing.Add(this, [this](WindowBase&) { _completer.TrySet(false); });
  _continue->Clicked.Add(this, [this] {
    _completer.TrySet(true);
    Close();
  });
  _leave->Clicked.Add(this, [this] { Close(); });
}

// Asks first, since closing this window leaves the dungeon, which ends an endless descent for good.
void Window_DungeonSummary::AskBeforeBack(BackButtonValidationArgs& back) {
  // Handled at once, since the player's answer comes later. AskToLeave closes the window itself if
  // the player agrees.
  back.Handled = true;
  AskToLeave().Detach();
}

Task<> Window_DungeonSummary::AskToLeave() {
  // A second press of the back button while the question is open finds the flag set and ends here.
  // The Finally is created only after this test, so that the refused call can't clear the flag of
  // the call that is still asking.
  if (std::exchange(_asksToLeave, true)) co_return;
  const Finally over{[this] { _asksToLeave = false; }};
  // The window may be gone by the time the player answers, so Alive() is tested before Close.
  if (co_await DungeonLeaveConfirmation::AskAsync(DungeonLeaveWay::Gate) && Alive()) Close();
}

void Window_DungeonSummary::Initialize(Ptr<const DungeonRunSummary> summary, Mode mode, bool canContinue) {
  _rowTemplate->Object().SetActive(false);
  ShowButtons(mode, canContinue);
  ShowHeadings(*summary, mode);
  if (mode == Mode::EndlessStage) BackButtonValidation.Add(this, &Window_DungeonSummary::AskBeforeBack);
  if (_endlessMark) _endlessMark->SetActive(mode == Mode::EndlessStage || mode == Mode::EndlessEnded);
  if (mode == Mode::Stage || mode == Mode::Failed)
    ShowObjectives(*summary);
  else if (mode == Mode::Floor)
    ShowFloor(*summary);
  else
    HideRowsFrom(0);
}

void Window_DungeonSummary::ShowButtons(Mode mode, bool canContinue) {
  // Only these two modes offer a choice. In the others "Continue" reads "Ok", appears whatever
  // canContinue says, and is the only button. Hiding "Leave" also makes AwaitsAnswer return false.
  const bool isInside = mode == Mode::Stage || mode == Mode::EndlessStage;
  _continue->Object().SetActive(!isInside || canContinue);
  _continueLabel->Subscribe(Key(isInside ? Name("Continue") : Name("Ok")));
  _leave->Object().SetActive(isInside);
  _leaveLabel->Subscribe(Key("Leave Dungeon"));
}

void Window_DungeonSummary::ShowHeadings(const DungeonRunSummary& summary, Mode mode) {
  const auto [floor, stage] = summary.Key;
  auto show = [this](const LocString& title, const LocString& subtitle, const LocString& footer) {
    _title->Subscribe(title);
    _subtitle->Subscribe(subtitle);
    _footer->Subscribe(footer);
  };
  switch (mode) {
    case Mode::Stage:
      show(Key("Dungeon Challenge Completed"), Key("Dungeon Floor Stage", floor, stage),
           summary.WeekHasEnded
               ? Key("Dungeon Week Over")
               : Key(summary.NewRecord ? Name("Dungeon Clear Time Record") : Name("Dungeon Clear Time"),
                     DungeonUIText::Clock(summary.Seconds)));
      return;
    case Mode::Failed:
      show(Key("Dungeon Challenge Failed Title"), Key("Dungeon Challenge Failed"),
           Key("Dungeon Stage Not Counted", stage));
      return;
    case Mode::EndlessStage:
      show(Key("Dungeon Endless Stage Cleared", stage), Key("Dungeon Endless Title"),
           DungeonUIText::EndlessDeepest(summary.EndlessDeepest, false));
      return;
    case Mode::EndlessEnded:
      // The record from before the run shows whether it was beaten: 15 after 12 passes true, while
      // reaching 12 again passes false.
      show(Key("Dungeon Endless Run Ended"), Key("Dungeon Endless Stage Reached", stage),
           DungeonUIText::EndlessDeepest(summary.EndlessDeepest,
                                         summary.EndlessDeepest > DungeonEndless::RecordBeforeRun));
      return;
    // The other cases return. This one goes on below the switch, where the values for the floor's
    // headings are worked out.
    case Mode::Floor: break;
  }
  const bool isCompleted = summary.Reason == RunEndReason::Completed;
  const auto progress = DungeonServices::Meta ? DungeonServices::Meta->For(summary.Dungeon()) : std::nullopt;
  constexpr int StarsPerFloor = StageKey::StagesPerFloor * Count(StarMask::All);
  // The title says "cleared" only if the floor's last stage was completed. Completing an earlier
  // stage gives "ended", yet the footer still counts the stars. An ended week takes precedence
  // over both footers, and without progress the stars count as 0.
  show(
      isCompleted && IsLastStage(summary) ? Key("Dungeon Floor Cleared", floor) : Key("Dungeon Challenge Ended", floor),
      DungeonUIText::FloorTitle(floor),
      summary.WeekHasEnded ? Key("Dungeon Week Over")
      : isCompleted        ? Key("Dungeon Floor Stars", progress ? progress->FloorStars(floor) : 0, StarsPerFloor)
                           : Key("Dungeon Stage Not Counted", stage));
}

// False also if the stage or its level isn't set, so the floor's title then falls back to "ended".
bool Window_DungeonSummary::IsLastStage(const DungeonRunSummary& summary) {
  return summary.Stage && summary.Stage->Level && !summary.Stage->Level->GetNextStage(summary.Stage);
}

// A stage with its objectives

void Window_DungeonSummary::ShowObjectives(const DungeonRunSummary& summary) {
  const auto pool = summary.Dungeon() ? summary.Dungeon()->Objectives : nullptr;
  size_t rows = 0;
  for (const ObjectiveSlot slot : {ObjectiveSlot::Clear, ObjectiveSlot::Exploration, ObjectiveSlot::Trial}) {
    const PickedObjective& pick = summary.Picks.at(size_t(slot));
    const auto definition = pick && pool ? pool->Find(pick.Id) : nullptr;
    if (!definition) continue;
    const bool isWon = summary.States.at(size_t(slot)) == ObjectiveState::Won;
    // Rows are counted apart from the slots, so a skipped slot leaves no gap: without an
    // Exploration objective, Trial takes row 1 instead of row 2.
    UIDungeonObjectiveLine& row = Row(rows++);
    row.SetObjective(DungeonUIText::Objective(definition->Title, pick));
    // The results are final here, so an objective that isn't won appears as failed, even if its
    // state is still InProgress. The star comes from CycleStars and not from this state, so the
    // two can differ.
    row.SetState(isWon ? ObjectiveState::Won : ObjectiveState::Failed, Has(summary.CycleStars, slot));
  }
  HideRowsFrom(rows);
}

// A floor with its stages

void Window_DungeonSummary::ShowFloor(const DungeonRunSummary& summary) {
  const auto progress = DungeonServices::Meta ? DungeonServices::Meta->For(summary.Dungeon()) : std::nullopt;
  constexpr int StarsPerStage = Count(StarMask::All);
  size_t rows = 0;
  for (const auto& stage : summary.Stage->Level->Stages) {
    if (!stage) continue;
    const StageKey key{summary.Stage->Level->Level, stage->Stage};
    const int stars = progress ? Count(progress->Stars(key)) : 0;
    const auto best = progress ? progress->Record(key).BestSeconds : std::nullopt;
    UIDungeonObjectiveLine& row = Row(rows++);
    row.SetObjective(DungeonUIText::StageTitle(stage->Stage));
    // InProgress serves as the neutral state here: it gives the normal colour and clears an
    // outcome. It must be set before SetProgress, which ignores the text in other states. The star
    // is lit only if the stage has all of its stars.
    row.SetState(ObjectiveState::InProgress, stars == StarsPerStage);
    row.SetProgress(best ? fmt::format("{}/{}   {}", stars, StarsPerStage, DungeonUIText::Clock(*best))
                         : fmt::format("{}/{}", stars, StarsPerStage));
  }
  HideRowsFrom(rows);
}

// Makes copies until the index exists: with 2 rows, index 3 adds two. Rows are kept for later
// calls, and since the template is inactive and unused rows get hidden, the requested one is
// switched on here.
UIDungeonObjectiveLine& Window_DungeonSummary::Row(size_t index) {
  while (_rows.size() <= index) _rows.push_back(&Clone(*_rowTemplate, Place::Under(*_rowTemplate->Tf().Parent())));
  _rows[index]->Object().SetActive(true);
  return *_rows[index];
}

// Hides what is left over after the last used row: with 5 rows and index 3, rows 3 and 4 go. Index
// 0 hides them all, and an index past the end does nothing.
void Window_DungeonSummary::HideRowsFrom(size_t index) {
  for (; index < _rows.size(); ++index) _rows[index]->Object().SetActive(false);
}
