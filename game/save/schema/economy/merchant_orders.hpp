// Goods that merchants ask for.
#pragma once
#include "game/core/properties_container.hpp"

struct MerchantOrderStates : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
struct MerchantOrdersQuests : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
