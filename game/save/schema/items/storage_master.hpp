// What lies in the chest that all heroes share.
#pragma once
#include "game/core/properties_container.hpp"

struct StorageMaster : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
