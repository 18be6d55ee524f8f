// The list of suggestions above the command line.
#pragma once
#include <optional>
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/devtools/console/suggestions/suggestions.hpp"

class UiButton;
class UiScroll;
class UiText;

// As large as its rows, up to its size in the template; if there are more rows, they scroll.
class SuggestionPopUp : public Component {
 public:
  Event<const Suggestion&> Chosen;
  Event<> Shown, Hided;

  void SetTitle(std::string_view title);
  void SetSuggestions(std::vector<Suggestion> suggestions);  // selects none of them
  const std::vector<Suggestion>& Suggestions() const { return _suggestions; }
  const Suggestion* Selected() const { return _current ? &_suggestions[*_current] : nullptr; }

  bool IsShown() const { return Object().ActiveInTree(); }
  void Show() { SetShown(true); }
  void Hide() { SetShown(false); }

  void MoveUp();  // MoveUp and MoveDown wrap around
  void MoveDown();
  void Deselect() { Select(std::nullopt); }
  bool TryChooseCurrent();

  void OnLateFrame() override;

 private:
  void FindParts();
  void SetShown(bool shown);
  void Select(std::optional<size_t> index);
  void Choose(size_t index);
  float WidthOfRows() const;

  Ref<UiScroll> _scroll;
  Ref<UiText> _title;
  Ref<UiButton> _rowTemplate;
  Vec2 _designedSize;
  bool _isWidthDue = false;
  std::vector<Ref<UiButton>> _rows;  // rows that aren't needed now are inactive, and reused later
  std::vector<Suggestion> _suggestions;
  std::optional<size_t> _current;
};
