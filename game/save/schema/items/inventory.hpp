// What the hero carries and wears.
#pragma once
#include "game/core/properties_container.hpp"

struct Inventory : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
