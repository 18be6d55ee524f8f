// Where a leap goes: to its target as far as he can reach, and never where he couldn't walk.
#pragma once
#include <optional>

#include "game/masteries/mastery_targeting_body.hpp"

class Player;
class WarfareMastery_LeapStrike;

struct LeapPath {
  const WarfareMastery_LeapStrike& Node;
  MasteryTargeting::Body Body;
  Vec3 From, Forward;

  static LeapPath Of(const Player& player, const WarfareMastery_LeapStrike& node);

  // Towards the target, from which he stays `stop` away; else to the cursor; else straight ahead.
  static Vec3 WantedLanding(Vec3 from, Vec3 forward, std::optional<Vec3> target, std::optional<Vec3> cursor,
                            float reach, float stop);
  Vec3 LandingAt(Vec3 wanted) const;
  float DropAt(Vec3 position) const;  // how far the ground lies below his feet there: he follows it down, never up

  static float FlightProgress(float clipTime, float takeOff, float landing);
};
