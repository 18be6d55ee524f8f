#include "game/ui/kit/overlays/even_lines.hpp"

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

REGISTER_TYPE(EvenLines);

// Returns the smallest width in which a long text is no higher than in the greatest width.
LayoutSize EvenLines::MeasureX() {
  constexpr float Step = 2;
  const UiText& text = *Find<UiText>();
  if (WindowManager::ActiveWindows.Any() || text.Preferred().X <= _longest) return {};
  const float height = text.Preferred(_longest).Y;
  float enough = _longest, tooNarrow = 0;
  while (enough - tooNarrow > Step) {
    const float tried = (enough + tooNarrow) / 2;
    const Vec2 taken = text.Preferred(tried);
    (taken.X <= tried && taken.Y <= height ? enough : tooNarrow) = tried;
  }
  return {.Preferred = enough};
}

void EvenLines::OnCreated() {
  WindowManager::ActiveWindows.Changed.Add(this, [this](const WindowStack&) {
    UiRect& area = Find<UiText>()->Area();
    area.MarkLayout();
    // At once, since HudPlace needs the new size before the next layout.
    if (Running()) UiCanvas::RebuildNow(static_cast<UiRect&>(*area.Parent()));
  });
}

void EvenLines::Describe(Fields& f) { f("longest", _longest); }
