// What the hero has talked about, and with whom.
#pragma once
#include "game/core/properties_container.hpp"

struct NpcTalks : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
