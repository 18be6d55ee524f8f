// The list of suggestions below the command line.
#pragma once
#include <optional>
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/devtools/console/suggestions/suggestions.hpp"

class UiButton;
class UiScroll;
class UiText;

// As large as its rows, up to the size that it was given; beyond that they scroll.
class SuggestionPopUp : public Component {
 public:
  Event<const Suggestion&> Chosen;
  Event<> Shown, Hided;

  void SetTitle(std::string_view title);
  void SetSuggestions(std::vector<Suggestion> suggestions);  // none is selected then
  const std::vector<Suggestion>& Suggestions() const { return _suggestions; }
  const Suggestion* Selected() const { return _current ? &_suggestions[*_current] : nullptr; }

  bool IsShown() const { return Object().ActiveInTree(); }
  void Show() { SetShown(true); }
  void Hide() { SetShown(false); }

  void MoveUp();  // both go round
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
  std::vector<Ref<UiButton>> _rows;  // those beyond the suggestions are inactive, and used again
  std::vector<Suggestion> _suggestions;
  std::optional<size_t> _current;
};
