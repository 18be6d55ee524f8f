// Shapes that cloth doesn't pass through while they are enabled. Each cloth lists its own.
#pragma once
#include "engine/scene/scene_object.hpp"

// A capsule whose ends may differ in size, or a plane.
struct ClothBody {
  Vec3 Start, Way;  // for a plane a point and the normal
  float StartRadius = 0, EndRadius = 0;
  bool IsPlane = false;

  Vec3 Outside(Vec3 point, float radius) const;  // the nearest place where a ball of this radius doesn't touch it
};

class ClothCollider : public Component {
 public:
  virtual ClothBody Body() const = 0;  // where it is now
};

// Lies along the up axis of its object.
class ClothCapsule : public ClothCollider {
 public:
  float StartRadius = 0.1f, EndRadius = 0.1f;
  float Length = 0.5f;     // including both round ends
  bool IsCentered = true;  // false: it begins at its object
  ClothBody Body() const override;
  void Describe(Fields& f) override;
};

// Everything below the plane is solid: the ground. Game code moves the plane along with the character.
class ClothPlane : public ClothCollider {
 public:
  ClothBody Body() const override { return {.Start = Tf().Position(), .Way = Tf().Up(), .IsPlane = true}; }
};
