// What the right stick does in the interface: it scrolls the view that the player means.
#pragma once
#include "engine/math/vector.hpp"

class UiEvents;
class UiScroll;

namespace StickScrolling {
// Of the views on the canvas with the focus: one for reading, since a list follows the focus anyway; else one that has
// more than it shows; of equals the nearest to the focus in the tree. None if there is none.
UiScroll* Meant(const UiEvents& events);

// A list takes the focus along, so that the next press doesn't throw it back.
void Scroll(UiEvents& events, Vec2 stick, float seconds);
}  // namespace StickScrolling
