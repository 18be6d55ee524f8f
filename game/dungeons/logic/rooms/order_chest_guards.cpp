/*
 * Decides whether a chest is guarded, by how many and by whom, from hashes instead of stored
 * state, so the same order and spot repeat their result. Each question hashes both GUIDs with a
 * purpose string of its own, which keeps its roll apart from the others; changing such a string
 * rerolls that question for existing orders. The pickers further down take a unit or a level from
 * the caller and roll nothing themselves.
 */
#include "game/dungeons/logic/rooms/order_chest_guards.hpp"

#include <algorithm>

#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/rooms/enemy_levels.hpp"
#include "game/dungeons/logic/rooms/guarded_chests.hpp"

SplitMix64 OrderChestGuards::Stream(std::string_view orderGuid, std::string_view spotGuid, std::string_view purpose) {
  return SplitMix64(Hash64::Of(orderGuid, spotGuid, purpose));
}

double OrderChestGuards::Unit(std::string_view orderGuid, std::string_view spotGuid, std::string_view purpose) {
  return Stream(orderGuid, spotGuid, purpose).NextDouble();
}

bool OrderChestGuards::Rolls(std::string_view orderGuid, std::string_view spotGuid, std::string_view purpose,
                             double chance) {
  return Unit(orderGuid, spotGuid, purpose) < chance;
}

bool OrderChestGuards::Guarded(std::string_view orderGuid, std::string_view spotGuid, double chance) {
  return DebugForce ? *DebugForce : Rolls(orderGuid, spotGuid, "order-chest-guarded", chance);
}

int OrderChestGuards::Count(std::string_view orderGuid, std::string_view spotGuid, int min, int max) {
  min = std::max(min, 0);
  // Both ends count: 2 to 4 gives Index 3 choices. A max below min is raised to min, so Index gets
  // a count of at least 1.
  return min + Index(Unit(orderGuid, spotGuid, "order-chest-guard-count"), std::max(max, min) - min + 1);
}

int OrderChestGuards::Index(double unit, int count) { return DungeonRolls::Index(unit, count); }

std::string OrderChestGuards::GuardKey(std::string_view orderGuid, int index) {
  return GuardedChests::GuardKey(orderGuid, index);
}

SplitMix64 OrderChestGuards::GuardStream(std::string_view orderGuid, std::string_view spotGuid, int index) {
  // The guard's key takes the place of the order GUID, so that each guard of a chest has its own
  // stream.
  return Stream(GuardKey(orderGuid, index), spotGuid, "order-chest-guard");
}

int OrderChestGuards::PresetIndex(int playerLevel, int minPreset, std::span<const int> stepLevels) {
  // Steps of 10, 20 and 30 give 2 at level 20. The result can equal the number of steps, so the
  // presets need one entry more than there are steps.
  int reached = int(std::ranges::count_if(stepLevels, [=](int level) { return level <= playerLevel; }));
  return std::max({reached, minPreset, 0});
}

int OrderChestGuards::EnemyLevel(int playerLevel, double shareOfPlayerLevel, int minLevel, double jitterUnit) {
  return EnemyLevels::Level({shareOfPlayerLevel, minLevel, -1, 2}, playerLevel, jitterUnit);
}

int OrderChestGuards::PickWeighted(double unit, std::span<const float> weights) {
  double sum = 0;
  for (float weight : weights) sum += std::max(weight, 0.0f);
  if (sum <= 0) return -1;
  // Staying below the full sum lets the loop end at a weight above 0. Weights 1, 0, 3 and unit 0.5
  // start at 2, fall to 1, stay there and drop below 0 at index 2.
  double rest = std::clamp(unit, 0.0, 0.999999999) * sum;
  for (size_t i = 0; i < weights.size(); ++i)
    if ((rest -= std::max(weights[i], 0.0f)) < 0) return int(i);
  return int(weights.size()) - 1;
}

int OrderChestGuards::MatchPrefix(std::span<const std::string> prefixes, std::string_view locationName) {
  int match = -1;
  // Starting from 0 with a strict comparison means that an empty prefix never matches, and that
  // the first of two equal prefixes wins.
  size_t longest = 0;
  for (size_t i = 0; i < prefixes.size(); ++i)
    if (prefixes[i].size() > longest && locationName.starts_with(prefixes[i])) {
      match = int(i);
      longest = prefixes[i].size();
    }
  return match;
}
