#include "engine/ui/theme/ui_shape.hpp"

#include <fmt/format.h>

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/theme/shape_painter.hpp"
#include "engine/ui/theme/theme.hpp"
#include "engine/ui/ui_events.hpp"

REGISTER_TYPE(UiShape);

void UiShape::Describe(Fields& f) {
  UiGraphic::Describe(f);
  f("style", _style);
}

void UiShape::SetStyle(Name style) {
  if (std::exchange(_style, style) != style) MarkMesh();
}

void UiShape::Validate(Checker& check) const {
  check.Expect(Theme::Current().FindShape(_style), fmt::format("has the unknown style \"{}\"", _style.Text()));
}

static const std::optional<ShapeChange>& ChangeIn(const ShapeStyle& style, UiState state) {
  static const std::optional<ShapeChange> none;
  switch (state) {
    case UiState::Hovered: return style.Hovered;
    case UiState::Selected: return style.Selected;
    case UiState::Pressed: return style.Pressed;
    case UiState::Disabled: return style.Disabled;
    case UiState::Normal: break;
  }
  return none;
}

void UiShape::ShowState(UiState state) {
  if (std::exchange(_state, state) == state && state != UiState::Disabled) return;
  MarkMesh();
}

// Whether the shape's control has the focus, and the focus is shown. A control may keep the focus when it stops being
// interactable, and players have to see that.
static bool KeepsFocus(const UiShape& shape) {
  const UiEvents* events = UiEvents::Current();
  const SceneObject* focus = events && events->ShowsFocus() ? events->Selected() : nullptr;
  const auto control = focus ? shape.Object().FindAbove<UiSelectable>() : nullptr;
  return control && &control->Object() == focus;
}

void UiShape::BuildMesh(UiDrawing& mesh) {
  if (const Vec2 size = Area().Size(); size.X <= 0 || size.Y <= 0) return;
  const ShapeStyle* style = Theme::Current().FindShape(_style);
  if (!style) {
    mesh.AddQuad(Area().LocalRect(), {}, Tint());
    return;
  }
  auto& change = ChangeIn(*style, _state);
  Color tint = Tint();
  Rect area = Area().LocalRect();
  if (change) {
    tint = Color{change->Brightness, change->Brightness, change->Brightness, change->Alpha} * tint;
    area = {area.Min + change->Offset, area.Max + change->Offset};
  }
  ShapePainter painter(mesh, area, *style, 1 / std::max(PixelsPerUnit(), 0.01f), tint);
  for (auto& layer : style->Layers) painter.Draw(layer);
  if (change)
    for (auto& layer : change->Over) painter.Draw(layer);
  if (_state != UiState::Disabled || !style->Selected || !KeepsFocus(*this)) return;
  ShapePainter bright(mesh, area, *style, 1 / std::max(PixelsPerUnit(), 0.01f), Tint());
  for (auto& layer : style->Selected->Over) bright.Draw(layer);
}
