// Shows the mouse's cursor while the mouse is in use, and hides it while it isn't.
#pragma once
#include "engine/core/shared.hpp"

class Texture;

namespace GameCursor {
constexpr bool CanChange(bool isMobile, bool hasMouse) { return !isMobile || hasMouse; }
bool CanChangeNow();
void Show(const Ptr<Texture>& texture);  // none: the system's arrow
void Hide();
}  // namespace GameCursor
