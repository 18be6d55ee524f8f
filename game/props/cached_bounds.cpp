/*
 * Works out a box afresh from a transform at each call. Center, Rotation and Size follow the
 * tracked transform, and Matrix joins them to carry the unit cube onto the box, for the bounds and
 * the random points. IdentityBounds and the directions of the planes come from the component's own
 * transform instead.
 */
#include "game/props/cached_bounds.hpp"

#include "engine/core/random.hpp"
#include "engine/data/types.hpp"
#include "game/core/math_utils.hpp"

REGISTER_TYPE(CachedBounds);

namespace {
constexpr Bounds UnitCube = Bounds::Around(Vec3::Zero, Vec3::One);
}

void CachedBounds::Describe(Fields& f) {
  f("size", LocalSize);
  f("offset", LocalOffset);
  f("rotation", LocalRotation);
  f("trackedTransform", _trackedTransform);
}

Vec3 CachedBounds::Center() const {
  return TrackedTransform().Position() + TrackedTransform().DirectionToWorld(LocalOffset);
}
Quat CachedBounds::Rotation() const { return TrackedTransform().Rotation() * Quat::Euler(LocalRotation); }
Vec3 CachedBounds::Size() const { return TrackedTransform().Scale() * LocalSize; }
Mat4 CachedBounds::Matrix() const { return Mat4::Placed(Center(), Rotation(), Size()); }
Bounds CachedBounds::Bounds() const { return Matrix() * UnitCube; }

Bounds CachedBounds::IdentityBounds() const {
  return ::Bounds::Around(Tf().Position() + LocalOffset, Tf().Scale() * LocalSize);
}

// Undoes Matrix, so the inside of the box runs from -0.5 to 0.5 on each axis: 1 metre from the
// center along a side of 4 metres gives 0.25.
Vec3 CachedBounds::InvertPosition(Vec3 position) const {
  return (Inverse(Rotation()) * (position - Center())) / Size();
}
bool CachedBounds::IsContains(Vec3 position) const { return UnitCube.Contains(InvertPosition(position)); }

// Computed in metres and not with InvertPosition, which would divide by 0 for a flat box.
Vec3 CachedBounds::ClosestPoint(Vec3 position) const {
  // Adding both corners to an empty box sorts them, so a negative scale still gives a proper box.
  const ::Bounds box = ::Bounds::Nothing().With(Size() / 2).With(Size() / -2);
  return Center() + Rotation() * box.Closest(Inverse(Rotation()) * (position - Center()));
}

Vec3 CachedBounds::RandomInside() const { return Matrix().Point(MathUtils::RandomInside(UnitCube)); }

Vec3 CachedBounds::GetRandomInside(RandomStream& random) const {
  // Braces fix the order of the draws as X, Y, Z, so equal streams give equal points.
  const Vec3 drawn{float(random.Real()), float(random.Real()), float(random.Real())};
  return Matrix().Point(drawn + UnitCube.Min);
}

CachedBounds::Plane CachedBounds::Face(Vec3 axis) const {
  const Vec3 normal = Tf().DirectionToWorld(axis);
  // A face that looks up at height 3 gets a Distance of -3.
  return {normal, -Dot(normal, Center() + Tf().DirectionToWorld(axis * Size() / 2))};
}

std::array<CachedBounds::Plane, 6> CachedBounds::Plane_All() const {
  return {Plane_Left(), Plane_Right(), Plane_Forward(), Plane_Back(), Plane_Up(), Plane_Down()};
}
