// How long a stage should take: the way to its exit, the fights on it, and its end challenge.
#pragma once
#include <map>

#include "game/dungeons/logic/layout/layout.hpp"

struct PredictionSettings {
  double WalkSpeedMetresPerSecond = 4.5;
  double ExitStairsMetres = 25;
  double SecondsPerSlot = 6;   // for each enemy on the main path
  int ParRoundToSeconds = 15;  // these three have no effect
  int SpeedClearMinSeconds = 120, SpeedClearMaxSeconds = 900;
  std::map<std::string, int> ChallengeBudgetSeconds;  // by trial, in place of the end block's own
};

namespace ParTime {
int Compute(const Layout& layout, const PredictionSettings& settings);  // whole seconds
}  // namespace ParTime
