// Which enemy fills a slot: one of the slot's own kind, or of the next best kind that there is.
#pragma once
#include <algorithm>
#include <ranges>

enum class EnemySlotType { Melee, Ranged, Wand, Staff };

namespace SlotRoles {
// Maps a number from 0 to 1 to an element of the list. Returns a default value if the list is empty: null for pointers.
template <std::ranges::random_access_range List>
std::ranges::range_value_t<List> PickFrom(const List& list, double unit) {
  auto count = std::ranges::ssize(list);
  if (count == 0) return {};
  double index = std::min(std::max(0.0, unit) * double(count), double(count - 1));
  return std::ranges::begin(list)[std::ptrdiff_t(index)];
}

template <std::ranges::random_access_range List>
std::ranges::range_value_t<List> Pick(EnemySlotType slot, const List& melee, const List& ranged, const List& wand,
                                      const List& staff, double unit) {
  auto first = [unit](const auto&... lists) {
    std::ranges::range_value_t<List> found{};
    for (const List* list : {&lists...})
      if (!found) found = PickFrom(*list, unit);
    return found;
  };
  switch (slot) {
    case EnemySlotType::Ranged: return first(ranged, melee);
    case EnemySlotType::Wand: return first(wand, staff, melee, ranged);
    case EnemySlotType::Staff: return first(staff, wand, melee, ranged);
    case EnemySlotType::Melee: break;
  }
  return first(melee, ranged);
}
}  // namespace SlotRoles
