// Dungeon weeks whose rewards the hero has not got yet.
#pragma once
#include "game/core/properties_container.hpp"

struct PendingDungeonWeeks : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
