// Sorting of short lists in which equal elements keep their order.
#pragma once
#include <algorithm>
#include <functional>

// An insertion sort: unlike std::stable_sort, it allocates nothing.
template <std::ranges::random_access_range R, class KeyOf> void StableSortBy(R& list, KeyOf keyOf) {
  const auto first = std::ranges::begin(list);
  for (auto next = first; next != std::ranges::end(list); ++next)
    std::rotate(std::ranges::upper_bound(first, next, std::invoke(keyOf, *next), {}, keyOf), next, next + 1);
}
