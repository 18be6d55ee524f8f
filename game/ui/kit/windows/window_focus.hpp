// Keeps keys and gamepads inside the topmost window.
#pragma once

// While windows are open the focus moves, except while the topmost one is blocked. It never stays on what a window has
// covered, and comes back to where it was. The manager tells when the first opens and when the last has closed.
namespace WindowFocus {
void Take();
void GiveBack();
}  // namespace WindowFocus
