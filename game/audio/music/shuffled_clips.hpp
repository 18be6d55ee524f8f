// Shared by everything that plays music only now and then: a random order, and long silences.
#pragma once
#include <algorithm>
#include <vector>

#include "engine/core/random.hpp"

namespace ShuffledClips {
inline constexpr int FirstSilence = 10;  // seconds of game time
inline int RandomSilence() { return Random::Int(30, 120); }

template <class T> std::vector<T> Shuffled(const std::vector<T>& clips) {
  std::vector<std::pair<float, size_t>> drawn;
  for (size_t i = 0; i < clips.size(); ++i) drawn.emplace_back(Random::Value(), i);
  std::ranges::sort(drawn);
  std::vector<T> order;
  for (auto [key, index] : drawn) order.push_back(clips[index]);
  return order;
}
}  // namespace ShuffledClips
