// What a dungeon's chest gave, for as long as the dungeon keeps its plan.
#pragma once
#include "game/save/schema/items/waiting_piece.hpp"

struct ChestContents : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> IsUndrawn{this, "IsUndrawn"};  // it was opened, and what comes out is still to be drawn
  WaitingPieces Things{this, "Things"};
};
using ChestsContents = AutoExpandItemsContainer<ChestContents>;  // by the Guid of the chest
