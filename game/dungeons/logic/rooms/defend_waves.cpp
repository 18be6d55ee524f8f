/*
 * Decides which enemy families appear in a defend fight and rolls its enemies. Fight draws the
 * list of families, WaveFamily gives each wave one of them, and EnemyFamily can mix in the
 * previous wave's family in the finale. Nothing is stored between calls: each function makes its
 * streams anew from the block's GUID and a text key, so waves and enemies can be asked for in any
 * order.
 */
#include "game/dungeons/logic/rooms/defend_waves.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>

#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/layout/branch_families.hpp"

DefendFight DefendWaves::Fight(const Guid& blockGuid, int baseFamily, std::span<const double> weights,
                               int maxFamilies) {
  DefendFight fight{{baseFamily}};
  std::vector<double> rest;
  for (double weight : weights) rest.push_back(std::max(weight, 0.0));
  // The base family is already first in the list, so its weight is cleared to keep it from being
  // drawn again.
  if (baseFamily >= 0 && size_t(baseFamily) < rest.size()) rest[size_t(baseFamily)] = 0;

  SplitMix64 stream = DungeonRolls::Stream(blockGuid, "fight", "defend-waves");
  // Stops early when no weight is left. With base 0, weights {1, 0, 2} and a maximum of 3, only
  // family 2 can be added, which makes two families.
  while (fight.Count() < maxFamilies && BranchFamilies::HasWeight(rest)) {
    int family = stream.WeightedIndex(rest);
    fight.Families.push_back(family);
    rest[size_t(family)] = 0;
  }
  return fight;
}

int DefendWaves::WaveFamily(const Guid& blockGuid, const DefendFight& fight, int wave) {
  if (fight.Families.empty()) return -1;
  int family = fight.Families[0];
  if (fight.Count() == 1) return family;
  // Each wave depends on the one before, so the chain is replayed from wave 1. With families {4,
  // 7, 9}, wave 0 is 4; a skip of 1 then passes over 7 and makes wave 1 a 9.
  for (int i = 1; i <= wave; ++i) {
    int skip = DungeonRolls::Stream(blockGuid, fmt::format("wave/{}", i), "defend-waves").NextInt(fight.Count() - 1);
    auto others = fight.Families | std::views::filter([last = family](int other) { return other != last; });
    auto next = std::ranges::next(others.begin(), skip, others.end());
    family = next == others.end() ? fight.Families[0] : *next;
  }
  return family;
}

int DefendWaves::EnemyFamily(const Guid& blockGuid, const DefendFight& fight, int wave, bool finale, double enemyUnit) {
  int family = WaveFamily(blockGuid, fight, wave);
  // With families {4, 7}, wave 1 is 7. In its finale an enemy with unit 0.3 is a 7 and one with
  // 0.7 is a 4.
  if (wave < 1 || !finale || fight.Count() < 2 || enemyUnit < 0.5) return family;
  int other = WaveFamily(blockGuid, fight, wave - 1);
  if (other == family) other = fight.Families[0];
  if (other == family) other = fight.Families[1];
  return other;
}

DefendEnemyRoll DefendRolls::Enemy(const Guid& blockGuid, int cycle, int portal, int index) {
  // Each enemy has its own stream, so its rolls don't change with the number of enemies before it.
  // The order of the draws below must stay fixed.
  SplitMix64 stream = DungeonRolls::Stream(blockGuid, fmt::format("enemy/{}/{}/{}", cycle, portal, index), "defend");
  DefendEnemyRoll roll;
  roll.GroupUnit = stream.NextDouble();
  roll.Slot = SlotOf(stream.NextDouble());
  roll.PickUnit = stream.NextDouble();
  roll.LevelUnit = stream.NextDouble();
  roll.MaxLevelUnit = stream.NextDouble();
  roll.TargetsCrystal = stream.NextDouble() < 0.8;
  return roll;
}

// The limits add up: 5% staff, 5% wand, 30% ranged and 60% melee.
DefendEnemySlot DefendRolls::SlotOf(double unit) {
  if (unit < 0.05) return DefendEnemySlot::MageStaff;
  if (unit < 0.1) return DefendEnemySlot::MageWand;
  return unit < 0.4 ? DefendEnemySlot::Ranged : DefendEnemySlot::Melee;
}

int DefendRolls::EnemyLevel(int maxLevel, double levelUnit) { return DungeonRolls::Index(levelUnit, maxLevel) + 1; }

int DefendRolls::PortalAnimation(const Guid& blockGuid, int wave, int order, int maxAnimationIndex) {
  // With fewer than two to choose from, the answer is 0 without a draw.
  if (maxAnimationIndex < 2) return 0;
  return DungeonRolls::Stream(blockGuid, fmt::format("laser/{}/{}", wave, order), "defend").NextInt(maxAnimationIndex);
}

double DefendRolls::CorpseDelay(const Guid& blockGuid, int corpse, double min, double max) {
  // Between 2 and 6, a unit of 0.25 gives 3.
  return min + (max - min) * DungeonRolls::Unit(blockGuid, fmt::format("corpse/{}", corpse), "defend");
}
