// Where something is and how it is turned.
#pragma once
#include "engine/math/quaternion.hpp"

struct Pose {
  constexpr Pose() = default;
  // Not explicit, so a position alone converts to a pose without a turn.
  constexpr Pose(Vec3 position, Quat rotation = {}) : Position(position), Rotation(rotation) {}
  Vec3 Position;
  Quat Rotation;
  friend constexpr bool operator==(const Pose&, const Pose&) = default;
};
constexpr Vec3 operator*(const Pose& pose, Vec3 point) { return pose.Position + pose.Rotation * point; }
// The local pose is applied first, then the parent.
constexpr Pose operator*(const Pose& parent, const Pose& local) {
  return {parent * local.Position, parent.Rotation * local.Rotation};
}
// Undoes the turn after the movement, so the position must be negated and turned back as well.
constexpr Pose Inverse(const Pose& pose) {
  Quat back = Inverse(pose.Rotation);
  return {back * -pose.Position, back};
}
inline bool IsFinite(const Pose& pose) {
  const Quat& r = pose.Rotation;
  // One infinity or NaN is enough to spoil the sum, and opposite infinities add up to NaN.
  return IsFinite(pose.Position) && std::isfinite(r.X + r.Y + r.Z + r.W);
}
