// How the gear of the quarry turns, rolls and comes down. Seconds, metres and degrees.
#pragma once
#include "game/dungeons/logic/rooms/echoes/echoes_marks.hpp"

namespace EchoesQuarryRules {
inline constexpr float BoomPeriod = 14, BoomBrakeSeconds = 6;
inline constexpr float BoomRingInner = 6, BoomRingOuter = 8;  // the ring that its load sweeps
inline constexpr float DrumSpeed = 6, DrumCreakSeconds = 0.5f;
inline constexpr float ScaffoldHoldSeconds = 1, ScaffoldCrackSeconds = 0.6f;
inline constexpr float HoistSeconds = 6;

inline float BoomYaw(float turned, float period = BoomPeriod) { return 360 * Repeat(turned / period, 1); }
inline int BoomCreaks(float from, float to, float period = BoomPeriod) {  // one at each half turn
  return EchoesMarks::Passed(from, to, period / 2);
}
inline bool InBoomRing(Vec3 centre, Vec3 point, float inner = BoomRingInner, float outer = BoomRingOuter) {
  const float distance = Length(Flat(point - centre));
  return distance >= inner && distance <= outer;
}

inline float DrumRollSeconds(float length, float speed = DrumSpeed) { return length / speed; }
inline float DrumSpin(float distance, float radius) { return ToDegrees(distance / radius); }

inline float HoistHeight(float progress, float hang) { return (1 - Clamp01(progress)) * hang; }
inline bool ChestDown(float progress) { return progress >= 1; }

// Whether a block that lands at `landing` hits the slab. A landing far above the slab doesn't count.
inline bool LandsOnSlab(Vec3 centre, float yaw, Vec2 size, Vec3 landing) {
  constexpr float HighestAbove = 1.5f;
  const Vec3 there = EchoesMarks::SeenFrom(centre, yaw, landing);
  return there.Y <= HighestAbove && std::abs(there.X) <= size.X / 2 && std::abs(there.Z) <= size.Y / 2;
}
}  // namespace EchoesQuarryRules
