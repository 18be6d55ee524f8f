// What the player has moved to where this screen has no room is shown at its edge.
#pragma once

class UiRect;

void KeepOnScreen(UiRect& control);
