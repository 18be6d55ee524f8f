// What zooming about a point needs of a rectangle on an overlay.
#pragma once
#include "engine/core/function_ref.hpp"
#include "engine/core/task.hpp"
#include "engine/ui/ui_rect.hpp"

namespace RectTransformExtension {
void SetPivot(UiRect& rect, Vec2 pivot);                     // it stays where it is seen
void MoveWithScreenPoint(UiRect& rect, Vec2 from, Vec2 to);  // by the way between two pixels

// What lies under the pixel stays there while `change` scales the rectangle. Its pivot is its centre afterwards.
void ScaleAbout(UiRect& rect, Vec2 screenPoint, FunctionRef<void()> change);

// How the content of a view must move to bring one of its points to the middle.
Vec2 WayToMiddle(const UiRect& content, Vec3 point);
Task<> GlideToMiddle(UiRect& content, Vec3 point, Vec2 besides = {});  // ends when it is there
}  // namespace RectTransformExtension
