// A window that opens by itself takes no press at first: whoever is in the middle of a fight means the enemy.
#pragma once

class WindowBase;

namespace UnaskedWindows {
inline double Seconds = 0.7;  // for which neither pointers, keys nor Back reach it

// The player has just pressed what opens windows. Controls of the interface need no word of it; whoever reads a key or
// button of his own does. A window that follows soon is one that he has asked for.
void NoteAsked();

void HoldPresses(WindowBase& window);  // of one that opens now, if nobody has asked for it
bool AreHeld(WindowBase& window);
}  // namespace UnaskedWindows
