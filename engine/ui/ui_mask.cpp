/*
 * Limits graphics to a softly edged box and keeps pointers out of what lies beyond it. Changes to
 * the box only ask for new triangles, while switching the mask on or off asks for a new drawing
 * order.
 */
#include "engine/ui/ui_mask.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/canvas_drawing.hpp"
#include "engine/ui/ui_rect.hpp"

REGISTER_TYPE(UiMask);

void UiMask::SetSoftness(Vec2 softness) {
  if (softness == _softness) return;
  _softness = softness;
  CanvasDrawing::MarkTriangles(Tf());
}

void UiMask::SetInsets(Vec4 insets) {
  if (insets == _insets) return;
  _insets = insets;
  CanvasDrawing::MarkTriangles(Tf());
}

Rect UiMask::Inside() const {
  const Rect area = static_cast<UiRect&>(Tf()).LocalRect();
  // For an area from -50 to 50, insets of 10 left and 20 right give -40 to 30.
  return {area.Min + Vec2{_insets.X, _insets.Y}, area.Max - Vec2{_insets.Z, _insets.W}};
}

void UiMask::Place(const Mat4& toCanvas, Rect& place, Vec4& softness) const {
  const Rect inside = Inside();
  const Bounds box =
      toCanvas * Tf().ToWorldMatrix() * Bounds{{inside.Min.X, inside.Min.Y, 0}, {inside.Max.X, inside.Max.Y, 0}};
  place = {{box.Min.X, box.Min.Y}, {box.Max.X, box.Max.Y}};
  softness = {_softness.X, _softness.Y, _softness.X, _softness.Y};
}

bool UiMask::LetsHit(Vec2 screen, const Camera* camera) const {
  // Tested in the rectangle's own plane; a point the camera can't place there is no hit.
  auto point = static_cast<UiRect&>(Tf()).ScreenToLocal(screen, camera);
  return point && Inside().Contains(*point);
}

void UiMask::OnEnabled() { CanvasDrawing::MarkOrder(Tf()); }
void UiMask::OnDisabled() { CanvasDrawing::MarkOrder(Tf()); }
