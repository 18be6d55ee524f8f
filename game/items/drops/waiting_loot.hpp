// Loot that is given only once. It belongs to the hero as soon as he has opened its chest or killed its bearer, and
// waits in his save until he picks it up: if he walks away, dies or leaves the game, he finds it there again.
#pragma once
#include <functional>
#include <vector>

#include "game/items/drops/roll_drop.hpp"
#include "game/save/schema/items/waiting_piece.hpp"

class Player;

namespace WaitingLoot {
Ptr<WaitingPiece> Keep(WaitingPieces& loot, const ItemDataAsInventoryItem& thing);

// Rolled with a random stream from the hero's save, so that reloading gives the same piece.
Ptr<WaitingPiece> Grant(ItemData& item);
Ptr<WaitingPiece> GrantFallen(ItemData& item, Vec3 place, const Entity& dropper);

// Returns the pieces that `isMeant` accepts and that have no holder now, and makes `dropper` their holder: it is about
// to drop them.
using Pieces = std::vector<Ptr<WaitingPiece>>;
Pieces TakeUp(const WaitingPieces& loot, const Entity& dropper,
              const std::function<bool(const WaitingPiece&)>& isMeant);
Task<Ref<InteractablePickUp>> Drop(Ptr<WaitingPiece> piece, Vec3 from, Ref<Scene> scene, Fall fall = Fall::Heard);

Task<> LayOutNear(Ref<Player> hero);  // drops the waiting loot of killed enemies near him, until he is destroyed
}  // namespace WaitingLoot
