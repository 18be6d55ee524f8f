// What a run came to: after a stage, with the choice to go on or to leave, and back at the dungeon's door.
#pragma once
#include <vector>

#include "engine/core/completion_source.hpp"
#include "game/dungeons/run/summary/dungeon_summary_flow.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class UIDungeonObjectiveLine;
class UILocalizedLabel;

// Each is shown once.
class Window_DungeonSummary : public KorvaneWindow, public IDungeonSummaryWindow {
 public:
  Task<> InitializeAsync(Ptr<const DungeonRunSummary> summary, Mode mode, bool canContinue) override;
  Task<bool> WaitForResult() const override { return _completer.Task(); }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void ShowHeadings(const DungeonRunSummary& summary, Mode mode);
  void ShowButtons(Mode mode, bool canContinue);
  Task<> ShowObjectivesAsync(Ptr<const DungeonRunSummary> summary);
  void ShowFloor(const DungeonRunSummary& summary);
  static bool IsLastStage(const DungeonRunSummary& summary);
  UIDungeonObjectiveLine& Row(size_t index);
  void HideRowsFrom(size_t index);

  Ref<UILocalizedLabel> _title, _subtitle, _footer;
  Ref<UIDungeonObjectiveLine> _rowTemplate;
  Ref<UiButton> _continue, _leave;
  Ref<UILocalizedLabel> _continueLabel, _leaveLabel;
  Ref<SceneObject> _endlessMark;  // stands where a stage has its rows

  std::vector<Ref<UIDungeonObjectiveLine>> _rows;
  CompletionSource<bool> _completer{this};  // whether he goes on
};
