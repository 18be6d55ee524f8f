// Where people can stand: anywhere on the navigation mesh except in deep water.
#pragma once
#include "engine/navigation/nav_areas.hpp"

namespace DungeonNavAreas {
inline constexpr std::string_view DeepWaterName = "DeepWater";

inline AreaMask WithoutDeepWater(AreaMask areas) { return areas.Without(NavAreas::Index(DeepWaterName)); }
inline AreaMask Ground() { return WithoutDeepWater(NavAreas::All); }
}  // namespace DungeonNavAreas
