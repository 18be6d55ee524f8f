// The chain of seeds from a dungeon and the first day of a week down to one kind of choice.
#pragma once
#include <cstdint>
#include <string_view>

#include "game/dungeons/logic/dungeon_date.hpp"
#include "game/dungeons/logic/hash64.hpp"
#include "game/dungeons/logic/split_mix64.hpp"

namespace DungeonSeeds {
inline uint64_t Root(std::string_view dungeonGuid, DungeonDate date) {
  return Hash64::Of("dungeon", dungeonGuid, date.Key());
}
inline uint64_t Floor(uint64_t rootSeed, int floor) { return Hash64::Of(rootSeed, "floor", floor); }
inline uint64_t Stage(uint64_t floorSeed, int stage) { return Hash64::Of(floorSeed, "stage", stage); }
inline uint64_t Purpose(uint64_t seed, std::string_view purpose) { return Hash64::Of(seed, purpose); }
inline SplitMix64 Stream(uint64_t seed, std::string_view purpose) { return SplitMix64(Purpose(seed, purpose)); }
}  // namespace DungeonSeeds
