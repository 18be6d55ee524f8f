// Functions that move and scale a rectangle on an overlay canvas, for zooming at a point.
#pragma once
#include "engine/core/function_ref.hpp"
#include "engine/core/task.hpp"
#include "engine/ui/ui_rect.hpp"

namespace RectTransformExtension {
void SetPivot(UiRect& rect, Vec2 pivot);                     // without moving it on the screen
void MoveWithScreenPoint(UiRect& rect, Vec2 from, Vec2 to);  // by the distance between two pixels

// Calls `change`, which scales the rectangle, and keeps the point under the pixel in place. Centres the pivot.
void ScaleAbout(UiRect& rect, Vec2 screenPoint, FunctionRef<void()> change);

// Returns how far the content of a view must move to bring one of its points to the middle of the view.
Vec2 WayToMiddle(const UiRect& content, Vec3 point);
Task<> GlideToMiddle(UiRect& content, Vec3 point, Vec2 besides = {});  // `besides` is added to the movement
}  // namespace RectTransformExtension
