// What the player has set up on this device.
#pragma once
#include "game/core/properties_container.hpp"

struct Settings : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
