// A small window of the bag's family, which does no more than every window.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class Window_InventoryPopup : public KorvaneWindow {};
