// The hero's progress over the stages and weeks of the dungeons.
#pragma once
#include "game/core/properties_container.hpp"

struct DungeonMetas : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
