#include "game/ui/kit/small_windows/window_info.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(Window_Info);
