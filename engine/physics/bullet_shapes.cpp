/*
 * Builds the Bullet shape for a solid and tells where it lies and roughly how much room it fills.
 * Hulls are built around the middle of their box instead of the mesh's origin, so a shape from
 * MakeShape must be placed with the pose from MiddleOf; both rely on HullMiddle for the same
 * offset.
 */
#include "engine/physics/bullet_shapes.hpp"

#include "engine/physics/collision_mesh.hpp"
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Weverything"
#include <BulletCollision/CollisionShapes/btScaledBvhTriangleMeshShape.h>
#pragma clang diagnostic pop

namespace {
constexpr float Thinnest = 0.005f;    // the least half size of a box in Bullet, for flat ones
constexpr float HullMargin = 0.005f;  // added around hulls, which makes their contacts steadier

Vec3 HullMiddle(const Solid& hull) { return hull.Mesh->Box().Center() * hull.Size; }
}  // namespace

std::unique_ptr<btCollisionShape> MakeShape(const Solid& solid) {
  switch (solid.Is) {
    case Solid::Kind::Round:
      if (solid.Size.Y == 0) return std::make_unique<btSphereShape>(solid.Radius);
      // Bullet's height leaves out the round ends: a half line of 0.5 gives 1.
      return std::make_unique<btCapsuleShape>(solid.Radius, solid.Size.Y * 2);
    case Solid::Kind::Box: return std::make_unique<btBoxShape>(ToBullet(Max(solid.Size, Vec3::One * Thinnest)));
    case Solid::Kind::Hull: {
      auto hull = std::make_unique<btConvexHullShape>();
      // False puts off the bounds, which are computed once after the loop.
      for (Vec3 point : solid.Mesh->Points()) hull->addPoint(ToBullet(point * solid.Size - HullMiddle(solid)), false);
      hull->recalcLocalAabb();
      hull->setMargin(HullMargin);
      return hull;
    }
    // The shape points to the mesh's tree without owning it, so the mesh must outlive the shape.
    default: return std::make_unique<btScaledBvhTriangleMeshShape>(&solid.Mesh->Tree(), ToBullet(solid.Size));
  }
}

Pose MiddleOf(const Solid& solid) {
  return solid.Is == Solid::Kind::Hull ? Pose(solid.At * HullMiddle(solid), solid.At.Rotation) : solid.At;
}

float VolumeOf(const Solid& solid) {
  float r = solid.Radius;
  if (solid.Is == Solid::Kind::Round) return Pi * r * r * (solid.Size.Y * 2 + r * 4 / 3);
  Vec3 half =
      solid.Is == Solid::Kind::Box ? Max(solid.Size, Vec3::One * Thinnest) : solid.Mesh->Box().Extents() * solid.Size;
  // A mirrored solid has a negative size, but its volume must be positive.
  return std::abs(8 * half.X * half.Y * half.Z);
}
