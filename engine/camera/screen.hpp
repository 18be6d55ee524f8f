// The size of the game's picture. The window sets it; without a window, the headless run or the test does.
#pragma once
#include "engine/math/bounds.hpp"

namespace Screen {
Vec2 Size();                // in pixels
Rect SafeArea();            // without what notches and round corners hide; the origin is the lower left corner
void SetSize(Vec2 pixels);  // all of it is safe
void SetSize(Vec2 pixels, const Rect& safeArea);

// The size that the settings want for the picture on the whole display. It is only kept here: the window follows
// PictureScale (screen_density.hpp).
Vec2Int Resolution();  // Size() until another one is set
void SetResolution(Vec2Int pixels);
}  // namespace Screen
