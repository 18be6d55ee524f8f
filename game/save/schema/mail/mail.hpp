// Letters to the player or to a hero.
#pragma once
#include "game/core/properties_container.hpp"

struct Mail : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
