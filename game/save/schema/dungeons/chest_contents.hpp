// The items of an opened dungeon chest that the hero hasn't picked up yet. They are kept until the dungeon gets a new
// plan, or in an endless run until he leaves the stage.
#pragma once
#include "game/save/schema/items/waiting_piece.hpp"

struct ChestContents : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> IsUndrawn{this, "IsUndrawn"};  // the chest was opened, but its contents aren't rolled yet
  WaitingPieces Things{this, "Things"};
};
using ChestsContents = AutoExpandItemsContainer<ChestContents>;  // keyed by the Guid of the chest
