// A box that moves and turns with an object. Despite the name, nothing is cached.
#pragma once
#include <array>

#include "engine/math/bounds.hpp"
#include "engine/scene/scene_object.hpp"

class RandomStream;

class CachedBounds : public Component {
 public:
  struct Plane {
    Vec3 Normal;
    float Distance = 0;  // for points on the plane, Dot(Normal, point) + Distance is 0
  };

  Vec3 LocalSize = Vec3::One;
  Vec3 LocalOffset;    // turned with the tracked object, but not scaled
  Vec3 LocalRotation;  // in degrees

  Transform& TrackedTransform() const { return _trackedTransform ? *_trackedTransform : Tf(); }
  void SetTrackedTransform(Ref<Transform> tracked) { _trackedTransform = tracked; }

  Vec3 Center() const;
  Quat Rotation() const;
  Vec3 Size() const;
  Mat4 Matrix() const;              // maps the unit cube around the origin to the box
  ::Bounds Bounds() const;          // the axis-aligned bounds of the box
  ::Bounds IdentityBounds() const;  // at the component's own object, not rotated

  bool IsContains(Vec3 position) const;  // true on the faces too
  Vec3 InvertPosition(Vec3 position) const;
  Vec3 ClosestPoint(Vec3 position) const;
  Vec3 RandomInside() const;
  Vec3 GetRandomInside(RandomStream& random) const;

  // These use the axes of the component's own object, not those of the tracked object or of the turned box. Planes face
  // outward.
  Vec3 Min() const { return Center() - HalfDiagonal(); }
  Vec3 Max() const { return Center() + HalfDiagonal(); }
  Plane Plane_Left() const { return Face(-Vec3::Right); }
  Plane Plane_Right() const { return Face(Vec3::Right); }
  Plane Plane_Forward() const { return Face(Vec3::Forward); }
  Plane Plane_Back() const { return Face(-Vec3::Forward); }
  Plane Plane_Up() const { return Face(Vec3::Up); }
  Plane Plane_Down() const { return Face(-Vec3::Up); }
  std::array<Plane, 6> Plane_All() const;  // in the order above

  void Describe(Fields& f) override;

 private:
  Vec3 HalfDiagonal() const { return Tf().DirectionToWorld(Size() / 2); }
  Plane Face(Vec3 axis) const;

  Ref<Transform> _trackedTransform;
};
