// Helpers for random rolls in scenes: keys made of GUIDs, picks from lists, and GUIDs made from others or from numbers.
#pragma once
#include <algorithm>
#include <ranges>
#include <string>

#include "engine/core/guid.hpp"
#include "engine/core/random.hpp"
#include "game/dungeons/logic/split_mix64.hpp"

namespace DungeonRollKeys {
inline std::string Of(const Guid& guid) { return guid.ToString(); }

// Maps a number from 0 to 1 to an item of the list. Returns a default value if the list is empty.
template <std::ranges::random_access_range Items>
std::ranges::range_value_t<Items> Pick(const Items& items, double unit) {
  const auto count = std::ptrdiff_t(std::ranges::size(items));
  if (count == 0) return {};
  return std::ranges::begin(items)[std::min(count - 1, std::ptrdiff_t(double(count) * unit))];
}
// Draws once, but not for an empty list.
template <std::ranges::random_access_range Items>
std::ranges::range_value_t<Items> Pick(const Items& items, SplitMix64& stream) {
  if (std::ranges::empty(items)) return {};
  return Pick(items, stream.NextDouble());
}
}  // namespace DungeonRollKeys

namespace GuidUtils {
// Returns the same GUID whenever it gets the same two GUIDs in the same order.
Guid GenerateDeterministicGuid(const Guid& first, const Guid& second);
Guid ToGuid(int value);  // 42 gives 0000002a-0000-0000-0000-000000000000
inline Guid GetGuid(RandomStream& random) { return ToGuid(random.Next()); }
}  // namespace GuidUtils
