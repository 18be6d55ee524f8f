// The hero's map.
#pragma once
#include "game/core/properties_container.hpp"

struct Map : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
