// Helpers for lists: access by an index that may be out of range, such as a level, and adding without duplicates.
#pragma once
#include <algorithm>
#include <ranges>

// The element at the index, or the nearest one; nullptr if the list is empty.
template <std::ranges::random_access_range R> auto* TryGetItemClamped(R&& list, int index) {
  int count = int(std::ranges::size(list));
  return count == 0 ? nullptr : &std::ranges::begin(list)[std::clamp(index, 0, count - 1)];
}
template <std::ranges::random_access_range R>
std::ranges::range_value_t<R> GetItemClampedOrDefault(const R& list, int index,
                                                      std::ranges::range_value_t<R> defaultValue = {}) {
  auto* item = TryGetItemClamped(list, index);
  return item ? *item : defaultValue;
}

template <std::ranges::input_range R, class T> bool Contains(const R& list, const T& item) {
  return std::ranges::find(list, item) != std::ranges::end(list);
}
template <class L, class T> bool AddUnique(L& list, const T& value) {  // returns whether it was added
  if (Contains(list, value)) return false;
  list.push_back(value);
  return true;
}
template <class S, class T> void Toggle(S& set, const T& value) {  // removes the value, or adds it if it is missing
  if (set.erase(value) == 0) set.insert(value);
}
