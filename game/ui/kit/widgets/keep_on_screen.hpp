// If the player's layout puts a control outside this screen, moves it to the screen's edge.
#pragma once

class UiRect;

void KeepOnScreen(UiRect& control);
