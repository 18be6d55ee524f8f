// One straight piece of rope, which is turned and stretched between two points.
#pragma once
#include "engine/scene/transform.hpp"

namespace EchoesRope {
struct Ends {
  Vec3 Top, Bottom;
};
Ends EndsOf(const Transform& rope);  // both where it stands, if nothing is drawn there
void Stretch(Transform& rope, Vec3 from, Vec3 to);
}  // namespace EchoesRope
