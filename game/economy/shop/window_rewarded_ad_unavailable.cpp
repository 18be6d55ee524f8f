// The notice that there is no ad to watch.
#include "engine/data/types.hpp"
#include "game/ui/kit/small_windows/window_info.hpp"

class Window_RewardedAdUnavailable : public Window_Info {};
REGISTER_TYPE(Window_RewardedAdUnavailable);
