// Copies the visible meshes of an object in their current pose: as a thing that falls to the ground, or as a still
// afterimage.
#pragma once
#include <string>

#include "engine/math/bounds.hpp"
#include "engine/scene/scene_object.hpp"

// Implemented by components of things that stick in a body without being part of it, such as a thrown axe. Copies of
// the body leave them out.
class IStuckInBody {
 public:
  virtual ~IStuckInBody() = default;
};

struct FallingCopyThrow {
  float OutSpeed = 2.5f, UpSpeed = 3;  // metres a second
  float Spin = 8;                      // radians a second, about a random axis
  void Describe(Fields& f) {
    f("outSpeed", OutSpeed);
    f("upSpeed", UpSpeed);
    f("spin", Spin);
  }
};

// All visible meshes of the object and its children are copied. What becomes of the original is the caller's business.
namespace FallingCopies {
// A copy that is knocked away: it falls, rolls and is destroyed after `lifetime` seconds. Null if nothing is visible.
Ref<SceneObject> Drop(Ref<Component> source, double lifetime, const FallingCopyThrow& toss, Vec3 outward);
Vec3 VelocityOf(const FallingCopyThrow& toss, Vec3 outward);

struct Copy {
  Ref<SceneObject> Root;  // null if nothing is visible
  Bounds Box;             // in the root's space
};
// The rotation of the copy's root. With LikeLargestPart, the copy's box fits its largest mesh closely.
enum class Turned { LikeSource, LikeLargestPart };
Copy Model(Ref<Component> source, std::string name, Turned turned = Turned::LikeSource);
}  // namespace FallingCopies
