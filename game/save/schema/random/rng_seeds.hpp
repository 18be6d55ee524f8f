// The saved seeds of PersistedRng::Take.
#pragma once
#include "game/core/encrypted_property.hpp"
#include "game/core/items_container.hpp"

struct RngSeed : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  EncryptedProperty_Int Seed{this, "Seed"};  // 0 until it is first used
};
using RngSeeds = AutoExpandItemsContainer<RngSeed>;  // keyed by the domainKey of PersistedRng::Take
