/*
 * Makes the solids of box, sphere and capsule colliders from their fields and the scale of their
 * object. The setters take any value; it is MakeSolid that checks them and throws.
 */
#include "engine/physics/simple_colliders.hpp"

#include <stdexcept>

#include "engine/data/types.hpp"
#include "engine/physics/solid.hpp"

REGISTER_TYPE(BoxCollider);
REGISTER_TYPE(SphereCollider);
REGISTER_TYPE(CapsuleCollider);

namespace {
void CheckShape(bool good, const char* what) {
  if (!good) throw std::invalid_argument(what);
}
// Compares sizes without signs, so a mirroring scale of -3 counts as 3.
float Largest(float a, float b) { return std::max(std::abs(a), std::abs(b)); }
}  // namespace

Solid BoxCollider::MakeSolid(Vec3 scale) const {
  // The larger of a value and its negative is its absolute value: size 2 at scale -3 gives a half
  // size of 3.
  Vec3 half = Max(_size * scale, -(_size * scale)) * 0.5f;
  const int flat = (half.X == 0) + (half.Y == 0) + (half.Z == 0);
  // One flat axis is allowed, which makes a sheet, but not two. The last test finds negative
  // sizes, which `half` no longer shows.
  CheckShape(IsFinite(half) && IsFinite(_center) && flat < 2 && Min(_size, Vec3::Zero) == Vec3::Zero,
             "a box collider without size, or with one that is no number");
  return Solid::Box(_center * scale, half);
}

Solid SphereCollider::MakeSolid(Vec3 scale) const {
  float radius = _radius * Largest(Largest(scale.X, scale.Y), scale.Z);
  CheckShape(radius > 0 && std::isfinite(radius) && IsFinite(_center),
             "a sphere collider without size, or with one that is no number");
  return Solid::Round(_center * scale, 0, radius);
}

Solid CapsuleCollider::MakeSolid(Vec3 scale) const {
  const bool isX = _direction == CapsuleAxis::X, isY = _direction == CapsuleAxis::Y;
  const float along = std::abs(isX ? scale.X : isY ? scale.Y : scale.Z);
  const float across = isX ? Largest(scale.Y, scale.Z) : isY ? Largest(scale.X, scale.Z) : Largest(scale.X, scale.Y);
  // The height includes the round ends: height 2 and radius 0.5 leave a half line of 0.5. A
  // capsule lower than its two ends becomes a sphere, as height 0.5 would give -0.25.
  const float radius = _radius * across, halfLine = std::max(_height * along / 2 - radius, 0.f);
  CheckShape(radius > 0 && std::isfinite(radius + halfLine) && IsFinite(_center),
             "a capsule collider without size, or with one that is no number");
  // An unturned Round lies along Y; a quarter turn about Z lays it along X, one about X along Z.
  Quat turn = isX ? Quat::Euler(0, 0, 90) : isY ? Quat() : Quat::Euler(90, 0, 0);
  return Solid::Round({_center * scale, turn}, halfLine, radius);
}

void BoxCollider::Describe(Fields& f) {
  Collider::Describe(f);
  f("center", _center);
  f("size", _size);
}
void SphereCollider::Describe(Fields& f) {
  Collider::Describe(f);
  f("center", _center);
  f("radius", _radius);
}
void CapsuleCollider::Describe(Fields& f) {
  Collider::Describe(f);
  f("center", _center);
  f("radius", _radius);
  f("height", _height);
  f("direction", _direction);
}
