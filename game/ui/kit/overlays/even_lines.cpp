#include "game/ui/kit/overlays/even_lines.hpp"

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

REGISTER_TYPE(EvenLines);

// Returns the smallest width in which the text takes as few lines as in the greatest.
LayoutSize EvenLines::MeasureX() {
  constexpr float Step = 2;
  const UiText& text = *Find<UiText>();
  if (_isOverWindows || text.Preferred().X <= _longest) return {};
  const float height = text.Preferred(_longest).Y;
  float enough = _longest, tooNarrow = 0;
  while (enough - tooNarrow > Step) {
    const float tried = (enough + tooNarrow) / 2;
    const Vec2 taken = text.Preferred(tried);
    (taken.X <= tried && taken.Y <= height ? enough : tooNarrow) = tried;
  }
  return {.Preferred = enough};
}

void EvenLines::OnLateFrame() {
  const bool isOverWindows = WindowManager::ActiveWindows.Any();
  if (std::exchange(_isOverWindows, isOverWindows) != isOverWindows) Find<UiText>()->Area().MarkLayout();
}

void EvenLines::Describe(Fields& f) { f("longest", _longest); }
