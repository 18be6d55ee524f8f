#include "game/ui/kit/gestures/rect_transform_extension.hpp"

#include "engine/tween/tweens.hpp"

void RectTransformExtension::SetPivot(UiRect& rect, Vec2 pivot) {
  const Vec2 way = (rect.Pivot() - pivot) * rect.Size();
  const Vec3 shift = rect.Rotation() * Vec3{way.X * rect.LocalScale().X, way.Y * rect.LocalScale().Y, 0};
  const Vec3 position = rect.LocalPosition();
  rect.SetPivot(pivot);
  rect.SetLocalPosition(position - shift);
}

void RectTransformExtension::MoveWithScreenPoint(UiRect& rect, Vec2 from, Vec2 to) {
  const auto& parent = static_cast<const UiRect&>(*rect.Parent());
  const auto start = parent.ScreenToLocal(from), end = parent.ScreenToLocal(to);
  if (start && end) rect.SetAnchoredPosition(rect.AnchoredPosition() + *end - *start);
}

void RectTransformExtension::ScaleAbout(UiRect& rect, Vec2 screenPoint, FunctionRef<void()> change) {
  if (const auto local = rect.ScreenToLocal(screenPoint)) SetPivot(rect, (*local - rect.LocalRect().Min) / rect.Size());
  change();
  SetPivot(rect, {0.5f, 0.5f});
}

Vec2 RectTransformExtension::WayToMiddle(const UiRect& content, Vec3 point) {
  const Vec3 inView = content.Parent()->ToLocal(content.ToWorld(point));
  return {-inView.X, -inView.Y};
}

Task<> RectTransformExtension::GlideToMiddle(UiRect& content, Vec3 point, Vec2 besides) {
  constexpr double Seconds = 0.2;
  const Vec2 from = content.AnchoredPosition();
  const Vec2 to = from + besides + WayToMiddle(content, point);
  return Tweens::Value(&content, from, to, Seconds, [&content](Vec2 at) { content.SetAnchoredPosition(at); })
      .On(Clock::Unscaled)
      .Done();
}
