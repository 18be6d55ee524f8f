// The window that explains the marks on items in the bag. It has no behaviour of its own.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class Window_InventoryPopup : public KorvaneWindow {};
