// How much room the hero needs, and with it where he fits, how far he can go, and where the ground is.
//
//   const auto body = MasteryTargeting::Body::Of(hero);
//   const Vec3 end = from + direction * body.WalkableDistance(from, direction, 6, 0.5f, 1, 0.3f);
#pragma once
#include <optional>

#include "engine/math/vector.hpp"
#include "engine/scene/layers.hpp"

class Player;

namespace MasteryTargeting {
// An upright capsule. Positions are those of the character; what a step is high doesn't stop him, and no trigger does.
struct Body {
  static constexpr float GroundProbeRadius = 0.1f;
  static constexpr int EdgeSearchSteps = 5;

  float Radius = 0, Height = 0;
  float Floor = 0;  // its lowest point, above the position
  float StepOffset = 0, Skin = 0;
  float SlopeLimit = 0;  // in degrees
  LayerMask Layers;      // that stop it

  static Body Of(const Player& hero);  // other characters don't stop him

  Vec3 Bottom(Vec3 position) const;  // the middles of its two round ends; the lower one is a step above the floor
  Vec3 Top(Vec3 position) const;

  bool Fits(Vec3 position) const;
  float FreeDistance(Vec3 position, Vec3 direction, float distance) const;  // until it touches something
  bool IsPathClear(Vec3 from, Vec3 to) const;

  // Where the character would stand there, if there is ground from `above` over the position to `below` it.
  std::optional<Vec3> TryGetGround(Vec3 position, float above, float below) const;

  // How far it can walk on the ground, by legs of `step`, none of which leads down by more than `maxDrop`. Before an
  // edge it stops by `edgeMargin` earlier.
  float WalkableDistance(Vec3 from, Vec3 direction, float distance, float step, float maxDrop, float edgeMargin) const;
};
}  // namespace MasteryTargeting
