// The GenericMapIndicatorPoints of the dungeon's map, in the order in which they were enabled.
#pragma once
#include "game/ui/kit/map_indicator.hpp"

struct DungeonMapPins {
  static inline std::vector<Ref<IMapIndicator>> Indicators;
};
