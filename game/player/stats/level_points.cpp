/*
 * Compares the levels that two experience totals stand for, and books the points for the levels
 * between them directly in the current character's save.
 */
#include "game/player/stats/level_points.hpp"

#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/masteries/mastery_points.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

std::optional<int> GiveLevelPoints(int oldExperience, int newExperience) {
  PlayerRecord& hero = Facade::Storage->CurrentCharacterStorage().Progress.Player;
  const int oldLevel = hero.Level.CalculateLevel(oldExperience), newLevel = hero.Level.CalculateLevel(newExperience);
  if (newLevel <= oldLevel) return {};

  constexpr int StatPointsPerLevel = 2;
  // Starts above the old level, so that one big gain skips nothing: from 3 to 6 it handles 4, 5
  // and 6, which gives 6 stat points.
  for (int level = oldLevel + 1; level <= newLevel; ++level) {
    FirebaseAnalyticsProvider::LevelUp(level);
    hero.Stats.FreePoints += StatPointsPerLevel;
    if (level < MasteryPoints::FirstLevel) continue;
    hero.Masteries.FreePoints += level == MasteryPoints::FirstLevel ? 2 : 1;
    if (hero.Masteries.AvailableMasteriesCount < 1) hero.Masteries.AvailableMasteriesCount += 1;
  }
  return newLevel;
}
