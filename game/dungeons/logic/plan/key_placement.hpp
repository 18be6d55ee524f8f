// Where the keys or key fragments lie that a stage's end block asks for: with guarded chests, in side rooms first.
#pragma once
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "game/dungeons/logic/layout/layout.hpp"
#include "game/dungeons/logic/plan/key_spot.hpp"

namespace KeyPlacement {
bool NeedsKeys(const Layout& layout);
int Wanted(int stageKeys);  // 1 to 3

// Nothing when the end block needs no keys; fewer than wanted when the layout has no more room.
std::vector<KeySpot> Place(const Layout& layout, int stageKeys, uint64_t stageSeed);

// The first `wanted` of all spots in a random order, those off the main path before those on it.
std::vector<KeySpot> Scatter(const Layout& layout, int wanted, uint64_t stageSeed, std::string_view purpose);

bool CanHoldKey(const PlacedBlock& placed);
std::string_view SpotOf(
    const PlacedBlock& placed);  // the GUID of its first guarded chest that stays; empty without one
}  // namespace KeyPlacement

namespace FragmentPlacement {
bool NeedsFragments(const Layout& layout);
int Wanted(int stageFragments);  // 1 to 5
std::vector<KeySpot> Place(const Layout& layout, int stageFragments, uint64_t stageSeed);

// Which of the altar's five sockets are in use.
std::span<const int> Sockets(int fragments);
}  // namespace FragmentPlacement
