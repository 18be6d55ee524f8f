/*
 * Scales the player's level by the rule's share, shifts it by the rolled offset, and applies the
 * lower limits last.
 */
#include "game/dungeons/logic/rooms/enemy_levels.hpp"

#include <algorithm>

#include "engine/math/scalar.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"

int EnemyLevels::Level(const EnemyLevelRule& rule, int playerLevel, double jitterUnit) {
  int base = RoundToInt(rule.ShareOfPlayerLevel * playerLevel);  // halves are rounded to the even number
  // A range of -1 to 1 has 3 values; a reversed range still leaves one.
  int jitters = std::max(rule.JitterMax - rule.JitterMin, 0) + 1;
  int level = rule.JitterMin + base + DungeonRolls::Index(std::max(jitterUnit, 0.0), jitters);
  return std::max({level, rule.MinLevel, 1});
}
