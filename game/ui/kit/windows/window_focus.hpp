// Keeps keys and gamepads inside the topmost window.
#pragma once
#include "engine/core/ref.hpp"

class SceneObject;
class WindowBase;

// While windows are open, keys and gamepads move the focus, except while the topmost window is blocked. The focus never
// stays on something that a window covers, and returns to its old place afterwards. WindowManager calls Take when a
// window opens, and GiveBack when the last one has closed.
namespace WindowFocus {
void Take();
void GiveBack();

bool CanHaveFocus(const Ref<SceneObject>& object);  // whether the object is a control that can be used now

// Moves the focus to the control, unless the player uses a touch screen, where no focus is shown. If windows are open,
// a control outside them gets the focus when they have closed.
void Give(SceneObject* control);

// Call it when a control begins to act on another thing. The second of two quick presses is then ignored.
void Renew(const Ref<SceneObject>& control);

// Makes the control the one that has the focus in its window. If that is the topmost window, the focus moves there now,
// or as soon as the control has faded in, unless the player uses a touch screen. Call it when you open a window for a
// certain thing. Controls outside windows are ignored.
void Offer(SceneObject* control);
}  // namespace WindowFocus
