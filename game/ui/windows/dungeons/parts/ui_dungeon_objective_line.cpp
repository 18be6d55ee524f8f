/*
 * Shows one row whose look follows the objective's state. SetObjective comes first and forgets the
 * old state, SetState then sets the colour and the outcome, and SetProgress can write its text
 * after that. The progress label serves both the outcome and the running progress, so the order of
 * the calls matters.
 */
#include "game/ui/windows/dungeons/parts/ui_dungeon_objective_line.hpp"

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/dungeons/logic/run/objective_run.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"

REGISTER_TYPE(UIDungeonObjectiveLine);

void UIDungeonObjectiveLine::Describe(Fields& f) {
  f("litStar", _litStar);
  f("title", _title);
  f("progress", _progress);
  f("normalColor", _normalColor);
  f("wonColor", _wonColor);
  f("failedColor", _failedColor);
  f("hideCompletedText", _hideCompletedText);
}

void UIDungeonObjectiveLine::SetObjective(const LocString& title) {
  Object().SetActive(title.IsSet());
  if (title.IsSet() && _title) _title->Subscribe(title);
  // Without this, a row reused for another objective in the same state would return early from
  // SetState and keep the old progress text.
  _state.reset();
}

void UIDungeonObjectiveLine::SetStar(bool lit) {
  if (_litStar) _litStar->SetActive(lit);
}

void UIDungeonObjectiveLine::SetState(ObjectiveState state, bool starLit) {
  // Set before the early return, because the star can change while the state stays the same.
  SetStar(starLit);
  if (_state == state) return;
  _state = state;
  const Color color = state == ObjectiveState::Won      ? _wonColor
                      : state == ObjectiveState::Failed ? _failedColor
                                                        : _normalColor;
  for (const auto& label : {_title, _progress})
    if (label) label->Label().SetTint(color);
  if (_progress) ShowOutcome();
}

void UIDungeonObjectiveLine::ShowOutcome() {
  if (_state == ObjectiveState::Failed)
    _progress->Subscribe(DungeonUIText::Key("Failed"));
  else if (_state == ObjectiveState::Won && !_hideCompletedText)
    _progress->Subscribe(DungeonUIText::Key("Completed"));
  else
    _progress->Clear();
}

void UIDungeonObjectiveLine::SetProgress(std::string_view text) {
  if (_progress && _state == ObjectiveState::InProgress) _progress->SetText(text);
}
