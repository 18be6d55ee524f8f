// Merges two copies of the shared tree that were changed on two devices. One copy wins, as with a hero, but this much
// of the other is kept: which one-time gifts the player has got, what he has reached, and the items in the storage.
#pragma once
#include <span>

#include "engine/core/shared.hpp"

struct CharacterStorage;
struct SharedStorage;

namespace SharedMerge {
// `heroes` are the heroes that are used from now on, each from one device or the other. An item never changes its key,
// so it can belong to only one of them or to the storage. An item that a hero has taken out is his: his
// TakenFromStorage lists it even after he has sold it.
void Keep(SharedStorage& loser, SharedStorage& winner, std::span<const Ptr<CharacterStorage>> heroes);
}  // namespace SharedMerge
