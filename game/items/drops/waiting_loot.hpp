// What is given only once belongs to the hero from the moment that a chest is opened or its owner killed, and waits in
// his save until he has picked it up. Should he walk away or die or the game end, it lies there again.
#pragma once
#include <functional>
#include <vector>

#include "game/items/drops/roll_drop.hpp"
#include "game/save/schema/items/waiting_piece.hpp"

class Player;

namespace WaitingLoot {
Ptr<WaitingPiece> Keep(WaitingPieces& loot, const ItemDataAsInventoryItem& thing);

// Rolled with a stream of the hero's save, so that reloading makes it no better.
Ptr<WaitingPiece> Grant(ItemData& item);
Ptr<WaitingPiece> GrantFallen(ItemData& item, Vec3 place, const Entity& dropper);

// Those that don't lie there yet: `dropper` is about to drop them.
using Pieces = std::vector<Ptr<WaitingPiece>>;
Pieces TakeUp(const WaitingPieces& loot, const Entity& dropper,
              const std::function<bool(const WaitingPiece&)>& isMeant);
Task<Ref<InteractablePickUp>> Drop(Ptr<WaitingPiece> piece, Vec3 from, Ref<Scene> scene, Fall fall = Fall::Heard);

Task<> LayOutNear(Ref<Player> hero);  // what fell from the dead, for as long as he lives in his scene
}  // namespace WaitingLoot
