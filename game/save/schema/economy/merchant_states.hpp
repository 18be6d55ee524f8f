// What merchants have in stock and have bought from the hero.
#pragma once
#include "game/core/properties_container.hpp"

struct MerchantStates : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
struct MerchantSellStates : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
