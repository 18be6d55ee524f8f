/*
 * Draws a floor's modifiers from a random stream seeded by the floor, so equal inputs give equal
 * picks. Each draw filters the pool, sorts what is left and chooses by weight; the groups used so
 * far carry over to the next draw.
 */
#include "game/dungeons/logic/plan/floor_modifiers.hpp"

#include <algorithm>
#include <set>
#include <string_view>
#include <utility>

#include "game/dungeons/logic/dungeon_seeds.hpp"

namespace {
template <class T> T ForFloor(std::span<const T> values, int floor) {
  // Floors count from 1: with three values, floor 1 reads index 0 and floor 5 reads index 2. The
  // 64-bit subtraction can't overflow, even for the lowest int.
  return values.empty() ? T() : values[size_t(std::clamp<int64_t>(int64_t(floor) - 1, 0, std::ssize(values) - 1))];
}

std::string_view GroupOf(const ModifierSpec& spec) { return spec.Group.empty() ? spec.Id : spec.Group; }
}  // namespace

double ModifierPicker::ValueFor(std::span<const double> values, int floor) { return ForFloor(values, floor); }

std::vector<PickedModifier> ModifierPicker::PickFloor(int floor, uint64_t floorSeed, int trapDevicesOnFloor,
                                                      const FloorModifierPool& pool) {
  std::vector<PickedModifier> picks;
  std::set<std::string_view> usedGroups;
  SplitMix64 random = DungeonSeeds::Stream(floorSeed, "modifiers");

  int count = ForFloor<int>(pool.CountPerFloor, floor);
  for (int draw = 0; draw < count; ++draw) {
    std::vector<const ModifierSpec*> candidates;
    for (const ModifierSpec& spec : draw == 0 ? pool.Positive : pool.Negative)
      if (!spec.Id.empty() && spec.Weight > 0 && spec.MinFloor <= floor &&
          spec.RequiresTrapDevices <= trapDevicesOnFloor && !usedGroups.contains(GroupOf(spec)))
        candidates.push_back(&spec);
    // Goes on instead of stopping, since the negative draws must still happen when no positive
    // modifier suits.
    if (candidates.empty()) continue;

    // The weighted index refers to this order, so sorting by id keeps the pool's order from
    // changing the pick.
    std::ranges::sort(candidates, {},
                      [](const ModifierSpec* spec) { return std::pair(std::string_view(spec->Id), spec); });
    std::vector<double> weights;
    for (const ModifierSpec* spec : candidates) weights.push_back(spec->Weight);

    const ModifierSpec& spec = *candidates[size_t(random.WeightedIndex(weights))];
    DungeonElement element = DungeonElement::None;
    if (!spec.Elements.empty()) element = spec.Elements[size_t(random.NextInt(int(spec.Elements.size())))];
    usedGroups.insert(GroupOf(spec));
    picks.push_back(
        {spec.Id, spec.Effect, spec.Polarity, ValueFor(spec.Value, floor), ValueFor(spec.SecondValue, floor), element});
  }
  return picks;
}
