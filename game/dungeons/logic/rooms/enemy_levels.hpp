// Levels of enemies that follow the player's level, with a random offset.
#pragma once

struct EnemyLevelRule {
  double ShareOfPlayerLevel = 1;
  int MinLevel = 1;
  int JitterMin = 0, JitterMax = 0;  // the range of the random offset; all its values are equally likely
};

namespace EnemyLevels {
int Level(const EnemyLevelRule& rule, int playerLevel, double jitterUnit);  // at least 1
}
