// Keeps keys and gamepads inside the topmost window.
#pragma once
#include "engine/core/ref.hpp"

class SceneObject;
class WindowBase;

// While windows are open the focus moves, except while the topmost one is blocked. It never stays on what a window has
// covered, and comes back to where it was. The manager tells when the first opens and when the last has closed.
namespace WindowFocus {
void Take();
void GiveBack();

bool CanHaveFocus(const Ref<SceneObject>& object);  // it is a control that can be used now

// Unless the player uses his fingers, which need no ring. What lies below the windows gets it when they have closed.
void Give(SceneObject* control);

// The control is for another thing from now on: the second of two quick presses doesn't count for it.
void Renew(const Ref<SceneObject>& control);

// Makes this the place of the focus in its window, and moves it there unless the player uses his fingers: now, or as
// soon as it has faded in. Whoever opens a window for something offers that. What lies in no window doesn't get it.
void Offer(SceneObject* control);
}  // namespace WindowFocus
