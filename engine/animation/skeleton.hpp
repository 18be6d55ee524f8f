// The bones of the bodies that the game has, and how much flesh is on them. Nobody drew these bodies: all that stands
// on two or four legs is one of two skeletons in other proportions.
#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "engine/math/bounds.hpp"

class SceneObject;

struct BoneShape {
  std::string_view Name;  // of a HumanBone, in a human body
  std::string_view Above;  // empty for the first
  Vec3 At;                // in the one above, of a body as it stands
  Bounds Flesh;           // around the bone, for hit boxes and bodies made of boxes; empty for none
};

struct BodyShape {
  float Size = 1;
  float Girth = 1;  // of the flesh, across
  float Legs = 1;   // their length
  float Neck = 1;
};

namespace Skeletons {
std::vector<BoneShape> Human(const BodyShape& shape = {});  // 1.8 m; a blade lies in a hand along its z axis
std::vector<BoneShape> Beast(const BodyShape& shape = {});  // a wolf, 0.75 m at the withers
inline constexpr BodyShape Wolf{}, Hound{.Size = 0.85f, .Girth = 0.85f, .Legs = 1.05f},
    Boar{.Size = 0.95f, .Girth = 1.5f, .Legs = 0.7f, .Neck = 1.15f};

// Puts the bones below an object, which stands on the ground and faces z.
void Grow(SceneObject& body, std::span<const BoneShape> bones);
}  // namespace Skeletons
