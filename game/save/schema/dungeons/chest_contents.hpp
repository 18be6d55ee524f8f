// What a dungeon's chest gave and the hero hasn't taken: it lies there again whenever he comes back.
#pragma once
#include "game/save/schema/items/inventory.hpp"

struct ChestContents : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> IsUndrawn{this, "IsUndrawn"};  // it was opened, and what comes out is still to be drawn
  EquipmentCollection Things{this, "Things"};             // of what is no equipment only the definition counts
};
using ChestsContents = AutoExpandItemsContainer<ChestContents>;  // by the Guid of the chest
