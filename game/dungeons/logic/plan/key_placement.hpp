// Places the keys or fragments that a stage's end block needs: at spots of guarded chests, preferably in side rooms.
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

// Returns no spots if the end block needs no keys, and fewer than wanted if the layout hasn't enough.
std::vector<KeySpot> Place(const Layout& layout, int stageKeys, uint64_t stageSeed);

// Returns up to `wanted` spots in random order, those off the main path before those on it.
std::vector<KeySpot> Scatter(const Layout& layout, int wanted, uint64_t stageSeed, std::string_view purpose);

bool CanHoldKey(const PlacedBlock& placed);
std::string_view SpotOf(const PlacedBlock& placed);  // the GUID of its first guarded chest that is kept, or empty
}  // namespace KeyPlacement

namespace FragmentPlacement {
bool NeedsFragments(const Layout& layout);
int Wanted(int stageFragments);  // 1 to 5
std::vector<KeySpot> Place(const Layout& layout, int stageFragments, uint64_t stageSeed);

// Which of the altar's five sockets are in use.
std::span<const int> Sockets(int fragments);
}  // namespace FragmentPlacement
