// Where a leap goes: to its target as far as the hero can reach, and never where he couldn't walk.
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

  // Where the hero wants to land: `stop` metres in front of the target or, without a target, at the cursor or, without
  // a cursor, straight ahead.
  static Vec3 WantedLanding(Vec3 from, Vec3 forward, std::optional<Vec3> target, std::optional<Vec3> cursor,
                            float reach, float stop);
  Vec3 LandingAt(Vec3 wanted) const;  // as far towards `wanted` as he could walk
  float DropAt(Vec3 position) const;  // how far the ground lies below `position`; 0 if it is higher or too far down

  static float FlightProgress(float clipTime, float takeOff, float landing);
};
