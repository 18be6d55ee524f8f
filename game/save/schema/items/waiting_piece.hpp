// An item that the hero owns but hasn't picked up yet. The same item lies there again whenever he comes back.
#pragma once
#include "game/save/schema/items/inventory_item.hpp"

struct WaitingPiece : InventoryItemEquipment {  // items that aren't equipment leave most fields unused
  using InventoryItemEquipment::InventoryItemEquipment;
  ObservableProperty<Guid> Chest{this, "Chest"};  // the chest that gave the item; empty inside ChestContents
  ObservableProperty<Vec3> Place{this, "Place"};  // where the item lies, if no chest gave it

  Ref<const Entity> Holder;  // its pick-up in the scene, or the object about to drop it; null if it isn't in the scene
};
using WaitingPieces = AutoExpandItemsContainer<WaitingPiece>;
