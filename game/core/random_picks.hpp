// Random chances, and random picks from lists. They use the stream `rnd`, so that results can repeat after a reload, or
// the global generator if it is null.
#pragma once
#include <numeric>
#include <ranges>
#include <stdexcept>
#include <vector>

#include "engine/core/random.hpp"

namespace RandomExtensions {
inline float Value(RandomStream* rnd) { return rnd ? float(rnd->Real()) : Random::Value(); }
inline int Range(RandomStream* rnd, int minInclusive, int maxExclusive) {
  return rnd ? rnd->Int(minInclusive, maxExclusive) : Random::Int(minInclusive, maxExclusive);
}
}  // namespace RandomExtensions

namespace ProbabilitiesUtils {
inline bool DoExperiment(double value, double probability) { return probability > 0 && value <= probability; }
inline bool DoExperiment(double probability, RandomStream* rnd = nullptr) {
  return DoExperiment(rnd ? rnd->Real() : double(Random::Value()), probability);
}
}  // namespace ProbabilitiesUtils

// One element, each as likely as the others.
template <std::ranges::random_access_range R> decltype(auto) RandomItem(R&& list, RandomStream* rnd = nullptr) {
  int count = int(std::ranges::size(list));
  if (count == 0) throw std::out_of_range("a random pick from an empty list");
  return std::ranges::begin(list)[rnd ? rnd->Int(count) : Random::Int(0, count)];
}
template <std::ranges::random_access_range R>
std::ranges::range_value_t<R> RandomOrDefault(const R& list, RandomStream* rnd = nullptr) {
  if (std::ranges::empty(list)) return {};
  return RandomItem(list, rnd);
}

// One element, drawn by weight; a default value if all weights are 0.
template <std::ranges::random_access_range R, std::invocable<std::ranges::range_reference_t<const R>> W>
std::ranges::range_value_t<R> RandomOrDefault(const R& list, W weightOf, RandomStream* rnd = nullptr) {
  double sum = 0;
  for (auto& item : list) sum += float(weightOf(item));
  double drawn = rnd ? rnd->Real() * float(sum) : double(Random::Float(0, float(sum)));
  float total = 0;
  for (auto& item : list)
    if (float weight = weightOf(item); weight != 0 && drawn < (total += weight)) return item;

  std::vector<std::ranges::range_value_t<R>> possible;  // rounding or negative weights: nothing was picked
  for (auto& item : list)
    if (weightOf(item) > 0) possible.push_back(item);
  return RandomOrDefault(possible, rnd);
}

// A random element other than `lastSelected`, unless ten draws in a row return that one or the list has no other.
template <std::ranges::random_access_range R>
std::ranges::range_value_t<R> GetRandomNotPrevious(const R& list, std::ranges::range_value_t<R>& lastSelected) {
  if (std::ranges::size(list) < 2) return RandomOrDefault(list);
  auto selected = RandomItem(list);
  for (int draws = 1; draws < 10 && selected == lastSelected; ++draws) selected = RandomItem(list);
  return lastSelected = selected;
}
