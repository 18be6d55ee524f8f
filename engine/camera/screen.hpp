// The size of the game's picture, which windows and tests set.
#pragma once
#include "engine/math/bounds.hpp"

namespace Screen {
Vec2 Size();                // in pixels
Rect SafeArea();            // without what notches and round corners hide; the origin is the lower left corner
void SetSize(Vec2 pixels);  // all of it is safe
void SetSize(Vec2 pixels, const Rect& safeArea);

// With so many pixels the picture is to fill a display that the game has to itself; a window keeps its own size.
Vec2Int Resolution();  // the size, until another was asked for
void SetResolution(Vec2Int pixels);
}  // namespace Screen
