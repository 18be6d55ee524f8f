// What is the hero's, though he hasn't picked it up yet: the very same piece lies there again whenever he comes back.
#pragma once
#include "game/save/schema/items/inventory_item.hpp"

struct WaitingPiece : InventoryItemEquipment {  // of what is no equipment only the definition counts
  using InventoryItemEquipment::InventoryItemEquipment;
  ObservableProperty<Guid> Chest{this, "Chest"};  // beside which it lies, unless its section says so
  ObservableProperty<Vec3> Place{this, "Place"};  // else where its owner was killed

  Ref<const Entity> Holder;  // the pick-up as which it lies there, or who is about to drop it
};
using WaitingPieces = AutoExpandItemsContainer<WaitingPiece>;
