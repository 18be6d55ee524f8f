// The achievements that the hero's body earns: by rolling, climbing, and the ways in which he dies or nearly does.
#pragma once
#include <string_view>

#include "game/combat/health/health_base.hpp"

class Player;

class HeroAchievements {
 public:
  // Their ids at the store, as content/player/achievements.json has them.
  static constexpr std::string_view Rolls = "achievement-rolls", Death = "achievement-death",
                                    DeathByFire = "achievement-death-by-fire",
                                    DeathByFalling = "achievement-death-by-falling", Falls = "achievement-falls",
                                    Drowning = "achievement-drowning", DeathByArrow = "achievement-death-by-arrow",
                                    DeathByFatalHit = "achievement-death-by-fatal-hit",
                                    PoisonSurvived = "achievement-poison-survived", Ladders = "achievement-ladders";

  static void Unlock(std::string_view id);  // both do nothing without a Facade::AchievementsProvider
  static void Increment(std::string_view id);

  void NoteDamage(const Player& player, const DamageTakenEventArgs& hit);
  void NoteDeath(const Player& player, const DamageTakenEventArgs& hit);
  void Reset() { _poisonDamageTaken = 0; }

 private:
  float _poisonDamageTaken = 0;  // in this life
};
