// Seeds of the random streams that go on after a reload.
#pragma once
#include "game/core/encrypted_property.hpp"
#include "game/core/items_container.hpp"

struct RngSeed : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  EncryptedProperty_Int Seed{this, "Seed"};  // 0 until the first draw
};
using RngSeeds = AutoExpandItemsContainer<RngSeed>;  // by the kind of draw
