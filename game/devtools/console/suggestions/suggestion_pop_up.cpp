/*
 * Shows suggestions as rows and reports the one that is picked. Row i shows suggestion i, and
 * _current is an index into both lists, so the three have to change together. A click on a row and
 * TryChooseCurrent both go through Choose, which clears the selection before it raises Chosen. The
 * size follows the rows in OnLateFrame, after a new list has been set.
 */
#include "game/devtools/console/suggestions/suggestion_pop_up.hpp"

#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_rect.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/devtools/console/theme/state_colors.hpp"

namespace {
constexpr float TitleHeight = 32;

void Label(UiButton& row, const Suggestion& suggestion, bool isSelected) {
  const std::string& text = suggestion.DisplayValue;
  row.FindBelow<UiText>(true)->SetText(isSelected ? "<b>" + text : text);
  row.Find<StateColors>()->SetChosen(isSelected);
}
}  // namespace

// Called before each use. OnCreated would be too late: it runs when the list is first shown, which is filled by then.
void SuggestionPopUp::FindParts() {
  if (_scroll) return;
  _scroll = FindBelow<UiScroll>(true);
  _title = FindBelow<UiText>(true);
  _rowTemplate = FindBelow<UiButton>(true);
  // Has to be read before OnLateFrame resizes the list, which it doesn't do until _scroll is set.
  _designedSize = Find<UiRect>()->Size();
}

void SuggestionPopUp::SetTitle(std::string_view title) {
  FindParts();
  _title->SetText(title);
}

void SuggestionPopUp::SetSuggestions(std::vector<Suggestion> suggestions) {
  FindParts();
  _suggestions = std::move(suggestions);
  // Not Deselect, which would use the old index on the new list, where it may be out of range.
  _current.reset();
  _isWidthDue = true;
  while (_rows.size() < _suggestions.size()) {
    UiButton& row = Clone(*_rowTemplate, Place::Under(*_scroll->Content()));
    // The index is taken before the row is added, so it is the row's own. It stays right because
    // rows are never removed or reordered.
    row.Clicked.Add(this, [this, index = _rows.size()] { Choose(index); });
    _rows.push_back(&row);
  }
  for (size_t i = 0; i < _rows.size(); ++i) {
    _rows[i]->Object().SetActive(i < _suggestions.size());
    if (i < _suggestions.size()) Label(*_rows[i], _suggestions[i], false);
  }
}

void SuggestionPopUp::SetShown(bool shown) {
  const bool before = IsShown();
  Object().SetActive(shown);
  // Under an inactive parent the list stays invisible whatever is set here, so no event is raised.
  if (IsShown() != before) (shown ? Shown : Hided).Raise();
}

void SuggestionPopUp::MoveUp() {
  if (const size_t count = _suggestions.size()) {
    Show();
    // Adding count first keeps the unsigned value from going below zero. With 5 suggestions, both
    // no selection and index 0 lead to 4.
    Select((_current.value_or(0) + count - 1) % count);
  }
}

void SuggestionPopUp::MoveDown() {
  if (const size_t count = _suggestions.size()) {
    Show();
    Select(_current ? (*_current + 1) % count : 0);
  }
}

// The focus stays in the command line, so that typing goes on.
void SuggestionPopUp::Select(std::optional<size_t> index) {
  if (_current) Label(*_rows[*_current], _suggestions[*_current], false);
  if (!(_current = index)) return;
  Label(*_rows[*index], _suggestions[*index], true);
  // Rows may have just been added or activated, so the layout has to be brought up to date before
  // their positions are used.
  UiCanvas::FlushAll();
  _scroll->ScrollTo(_rows[*index]->Area());
}

bool SuggestionPopUp::TryChooseCurrent() {
  if (!_current) return false;
  Choose(*_current);
  return true;
}

void SuggestionPopUp::Choose(size_t index) {
  const Suggestion chosen = _suggestions.at(index);  // a copy, since listeners replace the list
  Deselect();
  Chosen.Raise(chosen);
}

void SuggestionPopUp::OnLateFrame() {
  if (!_scroll) return;
  auto area = Find<UiRect>();
  area->SetLength(Axis::Y, std::min(_scroll->Content()->Size().Y + TitleHeight, _designedSize.Y));
  // The height is set each frame, but the width only once for each new list, since measuring it
  // flushes the canvases and goes through the rows.
  if (!std::exchange(_isWidthDue, false)) return;
  const Transform& console = *Tf().Parent();
  const float room = static_cast<const UiRect&>(console).LocalRect().Max.X - area->In(console).Min.X;
  area->SetLength(Axis::X, std::min({WidthOfRows(), _designedSize.X, room}));
}

float SuggestionPopUp::WidthOfRows() const {
  UiCanvas::FlushAll();
  const float whole = Find<UiRect>()->Size().X;
  float width = 0;
  for (size_t i = 0; i < _suggestions.size(); ++i) {
    const auto label = _rows[i]->FindBelow<UiText>();
    // Adds what surrounds the label to the width its text needs. If the list is 400 wide, the
    // label 360 and the text needs 200, the row needs 240.
    width = std::max(width, label->Preferred().X + whole - label->Area().Size().X);
  }
  return width;
}
