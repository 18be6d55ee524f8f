#include "engine/animation/body_pose.hpp"

#include <array>
#include <bit>
#include <utility>

namespace {
using Numbers = std::array<float, sizeof(BodyPose) / sizeof(float)>;
}

BodyPose Mix(const BodyPose& from, const BodyPose& to, float share) {
  auto a = std::bit_cast<Numbers>(from), b = std::bit_cast<Numbers>(to);
  for (size_t i = 0; i < a.size(); ++i) a[i] += (b[i] - a[i]) * share;
  auto mixed = std::bit_cast<BodyPose>(a);
  auto turn = [&](float start, float end) {  // after a roll, the shorter way back
    return std::abs(end - start) > 180 ? start + DeltaAngle(start, end) * share : LerpUnclamped(start, end, share);
  };
  mixed.Turn = {turn(from.Turn.X, to.Turn.X), turn(from.Turn.Y, to.Turn.Y), turn(from.Turn.Z, to.Turn.Z)};
  return mixed;
}

BodyPose Added(const BodyPose& to, const BodyPose& pose, const BodyPose& rest, float share) {
  auto sum = std::bit_cast<Numbers>(to), a = std::bit_cast<Numbers>(pose), b = std::bit_cast<Numbers>(rest);
  for (size_t i = 0; i < sum.size(); ++i) sum[i] += (a[i] - b[i]) * share;
  return std::bit_cast<BodyPose>(sum);
}

BodyPose WithUpperBody(const BodyPose& legs, const BodyPose& rest) {
  BodyPose whole = legs;
  whole.Back = rest.Back;
  whole.Head = rest.Head;
  whole.Jaw = rest.Jaw;
  whole.Limbs[0] = rest.Limbs[0];
  whole.Limbs[1] = rest.Limbs[1];
  return whole;
}

BodyPose Mirrored(const BodyPose& pose) {
  BodyPose other = pose;
  other.Hips.X = -pose.Hips.X;
  for (Vec3* turn : {&other.Turn, &other.Back, &other.Head, &other.Tail}) {
    turn->Y = -turn->Y;
    turn->Z = -turn->Z;
  }
  std::swap(other.Limbs[0], other.Limbs[1]);
  std::swap(other.Limbs[2], other.Limbs[3]);
  return other;
}
