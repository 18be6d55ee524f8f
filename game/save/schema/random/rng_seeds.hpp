// Seeds of the random streams that go on after a reload.
#pragma once
#include "game/core/properties_container.hpp"

struct RngSeeds : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
