// The hero's own record.
#pragma once
#include "game/core/properties_container.hpp"

struct Player : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
