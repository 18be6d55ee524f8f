// What cloth doesn't pass through while it is enabled. Each cloth knows its own.
#pragma once
#include "engine/scene/scene_object.hpp"

// A sphere that may slide between two points, changing its size: the simplest that a body is made of.
struct ClothBody {
  Vec3 Start, Way;  // of a plane the point and the normal
  float StartRadius = 0, EndRadius = 0;
  bool IsPlane = false;

  Vec3 Outside(Vec3 point, float radius) const;  // the nearest place where a ball doesn't touch it
};

class ClothCollider : public Component {
 public:
  virtual ClothBody Body() const = 0;  // where it is now
};

// Lies along the up axis of its object.
class ClothCapsule : public ClothCollider {
 public:
  float StartRadius = 0.1f, EndRadius = 0.1f;
  float Length = 0.5f;     // with both round ends
  bool IsCentered = true;  // else it begins at its object
  ClothBody Body() const override;
  void Describe(Fields& f) override;
};

// All below it is solid: the ground, which code moves along.
class ClothPlane : public ClothCollider {
 public:
  ClothBody Body() const override { return {.Start = Tf().Position(), .Way = Tf().Up(), .IsPlane = true}; }
};
