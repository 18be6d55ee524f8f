// Tells the analytics service how the hero fares in the dungeons. Runs, stars and claimed rewards it hears of by
// itself.
#pragma once
#include "engine/core/ref.hpp"

class DungeonSettings;

namespace DungeonRunAnalytics {
void WindowOpened(Ref<DungeonSettings> dungeon);  // by the window at the dungeon's door
}
