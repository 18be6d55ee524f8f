// The way of a shadow step: where behind an enemy there is room, and the curve that leads there.
#pragma once
#include <optional>
#include <vector>

#include "game/masteries/mastery_targeting_body.hpp"

class AI;
class RogueMastery_ShadowStep;

// It sweeps around a centre from one bearing to another, while its distance and height go over evenly.
class ShadowSpiral {
 public:
  // `fallbackDirection` is where it begins if it starts at the centre itself.
  ShadowSpiral(Vec3 center, Vec3 start, Vec3 spot, Vec3 fallbackDirection);

  Vec3 PointAt(float t, Vec3 displacement = {}) const;  // from 0 to 1; moved with an enemy who has moved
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
bool Flies(const AI& enemy);  // he lands on the ground below it, however it rises and sinks meanwhile
// His back. One who has none is passed.
Vec3 FarSide(bool hasBack, Vec3 hero, Vec3 enemy, Vec3 enemyForward);
// Straight behind him first; then each angle on the hero's side, and on the other.
std::vector<float> SpotAngles(const std::vector<float>& sideAngles, float heroSide);
std::optional<Vec3> TryGetSpotBehind(Vec3 hero, const AI& enemy, const MasteryTargeting::Body& body,
                                     const RogueMastery_ShadowStep& node);
}  // namespace ShadowPath
