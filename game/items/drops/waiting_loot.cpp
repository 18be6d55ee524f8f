/*
 * Turns rolled items into records in the hero's save, and the records back into pick-ups. A record
 * enters the save through Keep and leaves it when somebody interacts with its pick-up. In between,
 * its Holder tells who answers for it: first the dropper, then the scene while the pick-up is
 * made, then the pick-up itself. TakeUp passes over a piece that has a holder, which keeps the
 * same piece from being dropped twice.
 */
#include "game/items/drops/waiting_loot.hpp"

#include "game/items/definitions/item_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/inventory/item_source.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/random/persisted_rng.hpp"
#include "game/services/facade.hpp"

static Progress& HerosProgress() { return Facade::Storage->CurrentCharacterStorage().Progress; }

// Stores the definition's Guid and copies of the rolled values, not the thing itself, so that Drop
// can rebuild an equal item from the record alone.
Ptr<WaitingPiece> WaitingLoot::Keep(WaitingPieces& loot, const ItemDataAsInventoryItem& thing) {
  const auto piece = MakeItem<WaitingPiece>(thing.Item()->Guid());
  piece->Durability = thing.Durability()->Value();
  InventoryExtensions::CopyModifiers(*thing.Modifiers(), piece->Modifiers);
  InventoryExtensions::CopyTags(*thing.StringTags(), piece->StringTags);
  loot.Add(piece);
  return piece;
}

Ptr<WaitingPiece> WaitingLoot::Grant(ItemData& item) {
  RandomStream rolls = PersistedRng::Take(PersistedRng::DomainLootClaim);
  return Keep(HerosProgress().WaitingLoot, *RollDrop(item, &rolls));
}

// A dungeon's stages are different each time, so loot that falls there waits at the dungeon's entrance.
Ptr<WaitingPiece> WaitingLoot::GrantFallen(ItemData& item, Vec3 place, const Entity& dropper) {
  const LastDungeonEntrance& door = HerosProgress().LastDungeonEntrance;
  const auto piece = Grant(item);
  // Inside a dungeon with a known entrance `place` is ignored, and the piece waits slightly above
  // the door. Without a valid entrance it keeps `place` even there.
  piece->Place = Facade::InDungeon() && door.IsValid ? door.Position.Value() + Vec3::Up : place;
  // Set at once, so that LayOutNear does not lay out a piece that the dropper is still about to
  // drop.
  piece->Holder = &dropper;
  return piece;
}

WaitingLoot::Pieces WaitingLoot::TakeUp(const WaitingPieces& loot, const Entity& dropper,
                                        const std::function<bool(const WaitingPiece&)>& isMeant) {
  Pieces pieces;
  for (auto& piece : loot.Items()) {
    const bool isKnown = bool(Facade::TryGetItem(piece.DataGuid));  // if not, it is from another version of the game
    // A piece whose definition is unknown is passed over but stays in the save.
    if (piece.Holder || !isKnown || !isMeant(piece)) continue;
    piece.Holder = &dropper;
    pieces.emplace_back(&piece);
  }
  return pieces;
}

Task<Ref<InteractablePickUp>> WaitingLoot::Drop(Ptr<WaitingPiece> piece, Vec3 from, Ref<Scene> scene, Fall fall) {
  piece->Holder = scene;  // the dropper may be destroyed before the piece lies there
  const auto thing = Make<ItemDataAsInventoryItem>(Facade::TryGetItem(piece->DataGuid));
  *thing->Durability() = piece->Durability.Value();
  InventoryExtensions::CopyModifiers(piece->Modifiers, *thing->Modifiers());
  InventoryExtensions::CopyTags(piece->StringTags, *thing->StringTags());
  const auto pickUp = co_await DropRolled(thing, from, scene, fall);
  piece->Holder = pickUp;
  // The handler shares ownership of the record, which therefore lives as long as it may be needed.
  // A record that has already left its list has no parent, and nothing is removed.
  pickUp->Interacted.Add(Facade::Storage.Get(), [piece] {
    if (auto* loot = piece->Parent()) loot->Remove(*piece);
  });
  co_return pickUp;
}

Task<> WaitingLoot::LayOutNear(Ref<Player> hero) {
  constexpr float Near = 25;  // metres, only horizontally: what a flying enemy left may lie far below its Place
  while (true) {
    co_await Wait::Seconds(1, hero);
    if (Facade::InDungeon()) continue;
    const auto isNear = [at = hero->Tf().Position()](const WaitingPiece& piece) {
      // Pieces that belong to a chest are left out here. A piece 40 metres below the hero and 10
      // metres to the side is near; one exactly 25 metres to the side is not.
      return piece.Chest->IsEmpty() && Length(Flat(piece.Place - at)) < Near;
    };
    // TakeUp makes the hero the holder of all near pieces before the first is dropped, so those
    // that wait for their turn in this loop cannot be taken by another dropper.
    for (auto& piece : TakeUp(HerosProgress().WaitingLoot, *hero, isNear)) {
      const auto pickUp = co_await Drop(piece, piece->Place, hero->Object().InScene(), Fall::Silent);
      pickUp->WithSource(ItemSource::Enemy, "");
    }
  }
}
