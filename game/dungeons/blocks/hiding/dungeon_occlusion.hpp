// Finds out what hides the hero from the camera, by plain geometry.
#pragma once
#include <array>
#include <span>
#include <vector>

#include "engine/math/bounds.hpp"

class DungeonOcclusion {
 public:
  static constexpr float HeroRadius = 0.6f;
  static constexpr std::array HeroHeights{0.3f, 1.9f};
  static constexpr int SampleCount = 9 * int(HeroHeights.size());

  // The points of the hero's body that the player should see, relative to his feet: at each height the middle and a
  // ring around it.
  static const std::array<Vec3, SampleCount>& HeroSamples();

  static bool CoversHero(const Bounds& part, Vec3 feet, Vec3 camera);  // whether the part hides any of these points

  // Whether a box hides a part of the footprint from a camera that looks in this direction. `eyeY` is the height at
  // which the footprint lies.
  static bool Occludes(const Bounds& part, const Rect& footprint, float eyeY, Vec3 viewDirection);

  // Whether the underside of one of these boxes casts its shadow on the point. A box on the ground casts none.
  static bool ShadowCovered(Vec3 point, Vec3 lightForward, std::span<const Bounds> casters);

  // Returns the corners of the hull, counter-clockwise from the leftmost one. Sorts `points`.
  static std::vector<Vec2> ConvexHull(std::vector<Vec2>& points);
  static bool OverlapsRect(std::span<const Vec2> polygon, const Rect& rect);  // false if they only touch

 private:
  static constexpr float Epsilon = 0.001f;
};
