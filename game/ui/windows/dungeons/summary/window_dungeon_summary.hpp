// Shows the results of a run: after a stage, with the choice to go on or to leave, and later at the dungeon's door.
#pragma once
#include <vector>

#include "engine/core/completion_source.hpp"
#include "game/dungeons/run/summary/dungeon_run_summary.hpp"
#include "game/ui/kit/windows/asks_player.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class UIDungeonObjectiveLine;
class UILocalizedLabel;

// Each window is shown once, by DungeonSummaryFlow.
class Window_DungeonSummary : public KorvaneWindow, public IAsksPlayer {
 public:
  enum class Mode { Stage, Floor, Failed, EndlessStage, EndlessEnded };

  void Initialize(Ptr<const DungeonRunSummary> summary, Mode mode, bool canContinue);  // before it is opened
  Task<bool> WaitForResult() const { return _completer.Task(); }                       // whether the player goes on

  bool AwaitsAnswer() const override { return _leave->Object().ActiveSelf(); }  // without "Leave" there is no choice
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void AskBeforeBack(BackButtonValidationArgs& back);
  Task<> AskToLeave();
  void ShowHeadings(const DungeonRunSummary& summary, Mode mode);
  void ShowButtons(Mode mode, bool canContinue);
  void ShowObjectives(const DungeonRunSummary& summary);
  void ShowFloor(const DungeonRunSummary& summary);
  static bool IsLastStage(const DungeonRunSummary& summary);
  UIDungeonObjectiveLine& Row(size_t index);
  void HideRowsFrom(size_t index);

  Ref<UILocalizedLabel> _title, _subtitle, _footer;
  Ref<UIDungeonObjectiveLine> _rowTemplate;
  Ref<UiButton> _continue, _leave;
  Ref<UILocalizedLabel> _continueLabel, _leaveLabel;
  Ref<SceneObject> _endlessMark;  // shown in place of a stage's rows

  std::vector<Ref<UIDungeonObjectiveLine>> _rows;
  CompletionSource<bool> _completer{this};
  bool _asksToLeave = false;
};
