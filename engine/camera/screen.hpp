// The size of the game's picture, which windows and tests set.
#pragma once
#include "engine/math/bounds.hpp"

namespace Screen {
Vec2 Size();                // in pixels
Rect SafeArea();            // without what notches and round corners hide; the origin is the lower left corner
void SetSize(Vec2 pixels);  // all of it is safe
void SetSize(Vec2 pixels, const Rect& safeArea);
}  // namespace Screen
