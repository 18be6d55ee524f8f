// What the marks on the things in the bag mean. It does no more than every window.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class Window_InventoryPopup : public KorvaneWindow {};
