// Windows that only show something.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class Window_Info : public KorvaneWindow {};
