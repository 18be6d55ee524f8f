// Shows and hides the mouse's cursor. Does nothing on a phone without a mouse.
#pragma once
#include "engine/core/shared.hpp"

class Texture;

namespace GameCursor {
constexpr bool CanChange(bool isMobile, bool hasMouse) { return !isMobile || hasMouse; }
bool CanChangeNow();
void Show(const Ptr<Texture>& texture);  // null: the system's arrow
void Hide();
}  // namespace GameCursor
