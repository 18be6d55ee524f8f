/*
 * Combines whole poses: adds the difference of two, blends them, joins the legs of one to the
 * upper body of another, or exchanges left and right. Mix lets Added blend all numbers and then
 * redoes the hips' angles, where a plain blend could go the long way round. The counts of bones
 * and chains come from the first pose, so the others have to be indexed by the same PoseNames.
 */
#include "engine/animation/body_pose.hpp"

#include <cstddef>
#include <cstring>
#include <utility>

namespace {
// Adds this share of the difference between `plus` and `minus` to all floats in the first `Bytes` bytes of `to`.
template <size_t Bytes> void AddShare(void* to, const void* plus, const void* minus, float share) {
  float sum[Bytes / sizeof(float)], a[Bytes / sizeof(float)], b[Bytes / sizeof(float)];
  std::memcpy(sum, to, Bytes);
  std::memcpy(a, plus, Bytes);
  std::memcpy(b, minus, Bytes);
  for (size_t i = 0; i < std::size(sum); ++i) sum[i] += (a[i] - b[i]) * share;
  std::memcpy(to, sum, Bytes);
}

Vec3 MirroredTurn(Vec3 turn) { return {turn.X, -turn.Y, -turn.Z}; }
}  // namespace

bool PoseNames::Entry::Fits(std::string_view name) const {
  for (char letter : Pattern) {
    // "#" takes the whole run of digits and needs at least one: "Tail#" fits "Tail12", but not
    // "Tail".
    const size_t length =
        letter == '#' ? std::min(name.find_first_not_of("0123456789"), name.size()) : size_t(name.starts_with(letter));
    if (length == 0) return false;
    name.remove_prefix(length);
  }
  return name.empty();
}

BodyPose Added(const BodyPose& to, const BodyPose& pose, const BodyPose& rest, float share) {
  BodyPose sum = to;
  // Treats everything in front of Bones as floats, so a field of another type must not be declared
  // there.
  AddShare<offsetof(BodyPose, Bones)>(&sum, &pose, &rest, share);
  for (size_t i = 0; i < to.BoneCount; ++i)
    AddShare<sizeof(BonePose)>(&sum.Bones[i], &pose.Bones[i], &rest.Bones[i], share);
  for (size_t i = 0; i < to.ChainCount; ++i)
    AddShare<sizeof(ChainPose)>(&sum.Chains[i], &pose.Chains[i], &rest.Chains[i], share);
  return sum;
}

BodyPose Mix(const BodyPose& from, const BodyPose& to, float share) {
  BodyPose mixed = Added(from, to, from, share);
  auto turn = [&](float start, float end) {  // the shorter way round: a roll ends near 360 degrees
    // From 350 to 10 degrees at share 0.5, a plain blend gives 180. The difference by the shorter
    // way is 20, which gives 360.
    return std::abs(end - start) > 180 ? start + DeltaAngle(start, end) * share : LerpUnclamped(start, end, share);
  };
  mixed.Turn = {turn(from.Turn.X, to.Turn.X), turn(from.Turn.Y, to.Turn.Y), turn(from.Turn.Z, to.Turn.Z)};
  return mixed;
}

BodyPose WithUpperBody(const BodyPose& legs, const BodyPose& upper, const PoseNames& names) {
  BodyPose whole = legs;
  whole.Back = upper.Back;
  whole.Head = upper.Head;
  whole.Jaw = upper.Jaw;
  whole.Limbs[0] = upper.Limbs[0];
  whole.Limbs[1] = upper.Limbs[1];
  for (size_t i = 0; i < legs.BoneCount; ++i)
    if (names.Bones[i].IsUpperBody) whole.Bones[i] = upper.Bones[i];
  for (size_t i = 0; i < legs.ChainCount; ++i)
    if (names.Chains[i].IsUpperBody) whole.Chains[i] = upper.Chains[i];
  return whole;
}

BodyPose Mirrored(const BodyPose& pose, const PoseNames& names) {
  using enum PoseNames::Side;
  BodyPose other = pose;
  other.Hips.X = -pose.Hips.X;
  for (Vec3* turn : {&other.Turn, &other.Back, &other.Head, &other.Tail}) *turn = MirroredTurn(*turn);
  // Swapping is enough for limbs, as their X points outwards on both sides.
  std::swap(other.Limbs[0], other.Limbs[1]);
  std::swap(other.Limbs[2], other.Limbs[3]);
  for (size_t i = 0; i < pose.BoneCount; ++i) {
    BonePose& bone = other.Bones[i];
    // Swaps the pair once, at its left bone. At the right one nothing is done, or the two would be
    // swapped back.
    if (names.Bones[i].Lies == Left) std::swap(bone, other.Bones[i + 1]);
    if (names.Bones[i].Lies != Middle) continue;
    bone.Turn = MirroredTurn(bone.Turn);
    bone.Beat = MirroredTurn(bone.Beat);
    bone.Shift.X = -bone.Shift.X;
  }
  for (size_t i = 0; i < pose.ChainCount; ++i) {
    if (names.Chains[i].Lies == Left) std::swap(other.Chains[i], other.Chains[i + 1]);
    if (names.Chains[i].Lies == Middle) other.Chains[i].Sway = -pose.Chains[i].Sway;
  }
  return other;
}
