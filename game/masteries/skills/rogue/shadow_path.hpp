// The path of a shadow step: where behind an enemy there is room, and the curve that leads there.
#pragma once
#include <optional>
#include <vector>

#include "game/masteries/mastery_targeting_body.hpp"

class AI;
class RogueMastery_ShadowStep;

// A curve around a centre, from one direction to another. Its distance from the centre and its height change linearly.
class ShadowSpiral {
 public:
  // `fallbackDirection` is the direction from the centre at which the curve begins if `start` is the centre itself.
  ShadowSpiral(Vec3 center, Vec3 start, Vec3 spot, Vec3 fallbackDirection);

  // `t` is from 0 to 1, `displacement` how far the enemy has moved since the start.
  Vec3 PointAt(float t, Vec3 displacement = {}) const;
  Vec3 StartDirection() const { return _startDirection; }
  float Length() const;
  bool IsClear(const MasteryTargeting::Body& body, float sampleStep) const;

 private:
  Vec3 _center, _startDirection;
  float _startRadius, _endRadius;
  float _turn;  // signed degrees
  float _startY, _endY;
};

namespace ShadowPath {
// Whether the enemy flies. The hero then lands on the ground behind it, however it rises and sinks meanwhile.
bool Flies(const AI& enemy);
// The direction from the enemy to its back, or away from the hero if it has none.
Vec3 FarSide(bool hasBack, Vec3 hero, Vec3 enemy, Vec3 enemyForward);
// The angles to try: straight behind the enemy first, then each of `sideAngles` on the hero's side, and on the other.
std::vector<float> SpotAngles(const std::vector<float>& sideAngles, float heroSide);
// A place behind the enemy where the hero has room, and to which the path is clear; nullopt if there is none.
std::optional<Vec3> TryGetSpotBehind(Vec3 hero, const AI& enemy, const MasteryTargeting::Body& body,
                                     const RogueMastery_ShadowStep& node);
}  // namespace ShadowPath
