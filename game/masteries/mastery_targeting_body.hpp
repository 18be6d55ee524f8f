// The space that the hero's body takes up, for checking where he fits, how far he can walk and where the ground is.
//
//   const auto body = MasteryTargeting::Body::Of(hero);
//   const Vec3 end = from + direction * body.WalkableDistance(from, direction, 6, 0.5f, 1, 0.3f);
#pragma once
#include <optional>

#include "engine/math/vector.hpp"
#include "engine/scene/layers.hpp"

class Player;

namespace MasteryTargeting {
// An upright capsule. All positions are those of the character's Transform. Triggers don't block the body, and neither
// does anything low enough to step onto.
// Pits and water that kill are triggers, too: the body doesn't fit where it would touch one, and its path ends earlier.
struct Body {
  static constexpr float GroundProbeRadius = 0.1f;
  static constexpr int EdgeSearchSteps = 5;

  float Radius = 0, Height = 0;
  float Floor = 0;  // height of the capsule's lowest point above the character's position
  float StepOffset = 0, Skin = 0;
  float SlopeLimit = 0;  // in degrees
  LayerMask Layers;      // that block the body

  static Body Of(const Player& hero);  // other characters don't block it

  // The centres of the capsule's two round ends. The lower end starts one step's height above the floor.
  Vec3 Bottom(Vec3 position) const;
  Vec3 Top(Vec3 position) const;

  bool Fits(Vec3 position) const;
  float FreeDistance(Vec3 position, Vec3 direction, float distance) const;  // until it touches something
  bool IsPathClear(Vec3 from, Vec3 to) const;

  // Where the character would stand on the ground below or above the position. Nullopt if there is no ground between
  // `above` metres above it and `below` metres below it.
  std::optional<Vec3> TryGetGround(Vec3 position, float above, float below) const;

  // How far the character can walk along the ground, at most `distance`. The ground is checked every `step` metres and
  // may not drop by more than `maxDrop` from one check to the next. The path ends `edgeMargin` metres short of an edge.
  float WalkableDistance(Vec3 from, Vec3 direction, float distance, float step, float maxDrop, float edgeMargin) const;
};
}  // namespace MasteryTargeting
