// Random numbers for birds only. Birds use some in every frame, which must not change the random numbers of the game's
// rules.
#pragma once
#include <vector>

#include "engine/core/quick_random.hpp"

namespace BirdChance {
inline QuickRandom Source;

inline float Value() { return Source.Share(); }
inline float Offset() { return Source.Between(-0.5f, 0.5f); }
inline int Int(int min, int max) { return min + int(Source.Next() % uint32_t(max - min)); }  // never `max`
template <class T> const T& AnyOf(const std::vector<T>& list) { return list[Source.Next() % list.size()]; }
}  // namespace BirdChance
