// What the hero did in the dungeons.
#pragma once
#include "game/core/properties_container.hpp"

struct Dungeons : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
struct DungeonEndlessCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
struct DungeonEndlessRecords : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
