// Levels of enemies that follow the player's own, give or take a few.
#pragma once

struct EnemyLevelRule {
  double ShareOfPlayerLevel = 1;
  int MinLevel = 1;
  int JitterMin = 0, JitterMax = 0;  // how far a level may lie off its share, each as likely
};

namespace EnemyLevels {
int Level(const EnemyLevelRule& rule, int playerLevel, double jitterUnit);  // at least 1
}
