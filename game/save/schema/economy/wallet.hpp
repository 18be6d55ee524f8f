// The hero's money.
#pragma once
#include "game/core/properties_container.hpp"

struct Wallet : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
