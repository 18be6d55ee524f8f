// Progress that all heroes share.
#pragma once
#include "game/core/properties_container.hpp"

struct SharedProgress : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
