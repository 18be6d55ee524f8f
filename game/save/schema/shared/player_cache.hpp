// What the game notes about the player and this installation.
#pragma once
#include "game/core/properties_container.hpp"

struct PlayerCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
