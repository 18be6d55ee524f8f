// One straight piece of rope, which is turned and stretched between two points.
#pragma once
#include "engine/scene/transform.hpp"

namespace EchoesRope {
struct Ends {
  Vec3 Top, Bottom;
};
Ends EndsOf(const Transform& rope);  // both are the rope's position if it has no mesh
void Stretch(Transform& rope, Vec3 from, Vec3 to);
}  // namespace EchoesRope
