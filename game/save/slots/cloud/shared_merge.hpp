// Two devices have changed what all heroes share. One copy wins, as with a hero, but this much of the other one stays:
// what the player was given once or has reached, and what lies in the storage.
#pragma once
#include <span>

#include "engine/core/shared.hpp"

struct CharacterStorage;
struct SharedStorage;

namespace SharedMerge {
// `heroes` are those that count from now on, each from one device or the other. An item has one key for life, so it can
// be only with one of them or in the storage: what a hero has taken out is his, and he remembers that if he has sold
// it.
void Keep(SharedStorage& loser, SharedStorage& winner, std::span<const Ptr<CharacterStorage>> heroes);
}  // namespace SharedMerge
