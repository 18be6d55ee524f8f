// The hero's part in the achievements.
#pragma once
#include "game/core/properties_container.hpp"

struct Achievements : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
