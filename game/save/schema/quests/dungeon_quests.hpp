// Quests that the dungeons give.
#pragma once
#include "game/core/properties_container.hpp"

struct DungeonDailyQuests : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
