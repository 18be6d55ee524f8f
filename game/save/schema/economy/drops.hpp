// What has dropped, and what is overdue.
#pragma once
#include "game/core/properties_container.hpp"

struct DropSystemCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
struct DropSets : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
