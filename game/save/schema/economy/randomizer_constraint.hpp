// Chances with a guarantee.
#pragma once
#include "game/core/properties_container.hpp"

struct RandomizerConstraintCollection : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
