// When the heavy traps of the quarry move, whom they reach, and how much they hurt. Seconds, metres and degrees.
#pragma once
#include "game/dungeons/logic/rooms/echoes/echoes_marks.hpp"

namespace EchoesTrapRules {
inline constexpr float SlipwayMin = 4, SlipwayMax = 6;  // between two blocks
inline constexpr float SlipwayWarning = 1;
inline constexpr float SwingPeriod = 3.5f;
inline constexpr float CraneDelay = 0.6f;
inline constexpr float SquareBelow = 0.5f, SquareAbove = 2.6f;  // how far a square reaches from its centre
inline constexpr float RollerBelowLip = 0.5f;

inline float SlipwayInterval(double unit) { return Lerp(SlipwayMin, SlipwayMax, float(unit)); }

inline float SwingAngle(float time, float amplitude, float period = SwingPeriod) {
  return amplitude * std::sin(2 * Pi * time / period);
}
inline int SwingEnds(float from, float to, float period = SwingPeriod) {
  return EchoesMarks::Passed(from, to, period / 2, period / 4);
}

inline bool InSquare(Vec3 centre, float yaw, float size, Vec3 point) {
  const Vec3 there = EchoesMarks::SeenFrom(centre, yaw, point);
  return there.Y >= -SquareBelow && there.Y <= SquareAbove && std::abs(there.X) <= size / 2 &&
         std::abs(there.Z) <= size / 2;
}

// Whether the middle of a pushed block is beyond the edge. A block that lies below the edge doesn't count.
inline bool RollerTips(Vec3 lip, Vec3 dropDirection, Vec3 blockCentre) {
  constexpr float MinSqrLength = 0.0001f;
  const Vec3 drop = Flat(dropDirection);
  return blockCentre.Y >= lip.Y - RollerBelowLip && LengthSquared(drop) >= MinSqrLength &&
         Dot(blockCentre - lip, drop) > 0;
}

// Rounds up, but ignores the rounding error of `share`: 30 % of 100 is 30, though 0.3f is a little more than 0.3.
inline int ShareOfLife(int life, float share) {
  constexpr double WithoutItsError = 1 - 1e-6;
  return CeilToInt(life * double(share) * WithoutItsError);
}
}  // namespace EchoesTrapRules
