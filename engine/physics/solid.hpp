// The exact geometry behind colliders and queries: casts, overlaps and closest points of single solids.
#pragma once
#include <optional>

#include "engine/core/function_ref.hpp"
#include "engine/math/bounds.hpp"
#include "engine/physics/shape.hpp"

class CollisionMesh;
struct Penetration;

struct Solid {
  enum class Kind : uint8_t {
    Round,     // all within Radius of a line along its y axis, Size.Y to each side: a sphere or a capsule
    Box,       // Size is half of its edges
    Hull,      // a convex mesh, scaled by Size
    Surface,   // the triangles of a mesh, scaled by Size; the only kind that isn't convex
    Triangle,  // At is a corner, and Axes[1] and Axes[2] lead to the others
  };
  static Solid Round(const Pose& at, float halfLine, float radius) {
    return {Kind::Round, at, {0, halfLine, 0}, radius};
  }
  static Solid Box(const Pose& at, Vec3 halfSize) { return {Kind::Box, at, halfSize}; }
  static Solid Of(const CollisionMesh& mesh, const Pose& at, Vec3 scale);
  static Solid Of(const Shape& shape, const Pose& at);  // throws for one without size

  Solid(Kind kind, const Pose& at, Vec3 size, float radius = 0, const CollisionMesh* mesh = nullptr)
      : Is(kind), Radius(radius), At(at), Size(size), Mesh(mesh) {
    Turn();
  }
  Solid In(const Pose& space) const { return {Is, space * At, Size, Radius, Mesh}; }

  bool IsConvex() const { return Is != Kind::Surface; }
  Bounds Box() const;
  Vec3 Farthest(Vec3 direction) const;  // point of a convex solid, relative to At and without the radius

  Kind Is;
  float Radius;
  Pose At;
  Vec3 Size;
  const CollisionMesh* Mesh;
  Vec3 Axes[3];  // its own axes in the world, with the lengths of Size

 private:
  void Turn();
};

struct SurfaceHit {
  Vec3 Point, Normal;
  float Distance;
};

// The direction with length 1, or zero if it has no length. Throws if any of the values is no number.
Vec3 CastDirection(Vec3 from, Vec3 direction, float length);

// Directions have the length 1. A cast that starts inside a solid doesn't hit it. Surfaces are only hit from their
// front.
std::optional<SurfaceHit> RayHit(const Solid& solid, Vec3 from, Vec3 direction, float length);
std::optional<SurfaceHit> SweepHit(const Solid& moving, Vec3 direction, float length, const Solid& solid);
// Like SweepHit, but if `moving` starts a little inside `solid`, it is stopped at once if it would go deeper. Both must
// be convex and near the world's origin.
std::optional<SurfaceHit> BlockingHit(const Solid& moving, Vec3 direction, float length, const Solid& solid);
bool Touch(const Solid& a, const Solid& b);
Vec3 ClosestPoint(const Solid& solid, Vec3 point);
std::optional<Penetration> Penetrate(const Solid& a, const Solid& b);

// Where a ray runs inside a box: from Enter to Leave. If it misses the box, Leave is less than Enter.
struct Passage {
  float Enter, Leave;
};
Passage Pass(const Bounds& box, Vec3 from, Vec3 direction, float length);

Vec3 Front(const Solid& triangle);  // the direction that its front faces

// These visit the triangles of a mesh that may touch a box, with corners relative to `origin`. AnyTriangle stops at the
// first that fits, and returns whether there was one.
bool AnyTriangle(const Solid& mesh, const Bounds& box, Vec3 origin, FunctionRef<bool(const Solid& triangle)> fits);
void VisitTriangles(const Solid& mesh, const Bounds& box, Vec3 origin, FunctionRef<void(const Solid& triangle)> visit);
