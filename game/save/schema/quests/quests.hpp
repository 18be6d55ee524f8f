// The hero's quests.
#pragma once
#include "game/core/properties_container.hpp"

struct Quests : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
