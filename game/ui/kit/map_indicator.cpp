#include "game/ui/kit/map_indicator.hpp"

#include "engine/core/start_up.hpp"

START_UP(ResetStatics, [] { MapPins::Indicators.clear(); });
