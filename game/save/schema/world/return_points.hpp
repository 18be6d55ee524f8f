// Where the hero comes back to.
#pragma once
#include "game/core/properties_container.hpp"

struct LastDungeonEntrance : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
struct DungeonReturnPointCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
struct ActiveFountain : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
struct MiniTeleport : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
