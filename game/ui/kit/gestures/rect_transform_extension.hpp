// What zooming about a point needs of a rectangle on an overlay.
#pragma once
#include "engine/core/function_ref.hpp"
#include "engine/ui/ui_rect.hpp"

namespace RectTransformExtension {
void SetPivot(UiRect& rect, Vec2 pivot);                     // it stays where it is seen
void MoveWithScreenPoint(UiRect& rect, Vec2 from, Vec2 to);  // by the way between two pixels

// What lies under the pixel stays there while `change` scales the rectangle. Its pivot is its centre afterwards.
void ScaleAbout(UiRect& rect, Vec2 screenPoint, FunctionRef<void()> change);
}  // namespace RectTransformExtension
