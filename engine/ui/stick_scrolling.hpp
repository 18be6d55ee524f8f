// Lets the right stick scroll the interface.
#pragma once
#include "engine/math/vector.hpp"

class UiEvents;
class UiScroll;

namespace StickScrolling {
// Returns the view that the stick scrolls, or null. Only views on the same canvas as the focus qualify. Views for
// reading come first, since lists follow the focus anyway; then views with more content than they show; then the view
// that is nearest to the focus in the tree.
UiScroll* Meant(const UiEvents& events);

// Scrolls the view that Meant returns. In a list the focus moves along, so that the next move of the focus doesn't
// scroll back.
void Scroll(UiEvents& events, Vec2 stick, float seconds);
}  // namespace StickScrolling
