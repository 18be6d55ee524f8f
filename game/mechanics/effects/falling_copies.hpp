// A double of a thing in the pose that it has now: one that falls to the ground, or a still after-image.
#pragma once
#include <string>

#include "engine/math/bounds.hpp"
#include "engine/scene/scene_object.hpp"

// On what stuck in a body and is no part of it, such as a thrown axe: copies of the body leave it out.
class IStuckInBody {
 public:
  virtual ~IStuckInBody() = default;
};

struct FallingCopyThrow {
  float OutSpeed = 2.5f, UpSpeed = 3;  // metres a second
  float Spin = 8;                      // radians a second, about any axis
  void Describe(Fields& f) {
    f("outSpeed", OutSpeed);
    f("upSpeed", UpSpeed);
    f("spin", Spin);
  }
};

// All seen meshes of the object and below are copied. What is left of the original is the caller's business.
namespace FallingCopies {
// Knocked away: it falls, rolls and goes after so many seconds. None if there is nothing to see.
Ref<SceneObject> Drop(Ref<Component> source, double lifetime, const FallingCopyThrow& toss, Vec3 outward);
Vec3 VelocityOf(const FallingCopyThrow& toss, Vec3 outward);

struct Copy {
  Ref<SceneObject> Root;
  Bounds Box;  // in the root's space
};
enum class Turned { LikeSource, LikeLargestPart };  // with the second a box fits that one well
Copy Model(Ref<Component> source, std::string name, Turned turned = Turned::LikeSource);
}  // namespace FallingCopies
