// Random results that are the same after a reload, but differ from one use to the next.
#pragma once
#include <cstdint>
#include <string_view>

#include "engine/core/random.hpp"
#include "game/core/observable_property.hpp"

namespace SeededRng {

// Hashes a seed with the kind of draw, its owner and a salt.
int32_t Fnv1a(int32_t seed, std::string_view domainKey, std::string_view stableId, int64_t saltTicks);
int32_t DeterministicSeed(std::string_view domainKey, std::string_view stableId, int64_t saltTicks);
constexpr int64_t TruncateToSeconds(int64_t ticks) { return ticks / 10'000'000 * 10'000'000; }

// Returns the stream of a stored seed and stores a new seed in its place. The new one is never 0, which means "not used
// yet".
RandomStream CreateAndRotate(IObservableProperty<int>& seedProp, std::string_view domainKey, std::string_view stableId,
                             int64_t saltTicks);

}  // namespace SeededRng
