// What hides the hero from the camera, as plain geometry.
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

  // The points of his body that the player should see, from his feet: at each height the middle and a ring around it.
  static const std::array<Vec3, SampleCount>& HeroSamples();

  static bool CoversHero(const Bounds& part, Vec3 feet, Vec3 camera);  // any of these points

  // Whether a box hides something of a footprint from an eye at this height that looks this way.
  static bool Occludes(const Bounds& part, const Rect& footprint, float eyeY, Vec3 viewDirection);

  // Whether a point lies in the shadow of one of these boxes.
  static bool ShadowCovered(Vec3 point, Vec3 lightForward, std::span<const Bounds> casters);

  // Counter-clockwise from the leftmost point, without those on a straight line. Sorts the points.
  static std::vector<Vec2> ConvexHull(std::vector<Vec2>& points);
  static bool OverlapsRect(std::span<const Vec2> polygon, const Rect& rect);  // shapes that only touch don't

 private:
  static constexpr float Epsilon = 0.001f;
};
