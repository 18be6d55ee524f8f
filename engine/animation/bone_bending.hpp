// Corrections to a finished pose, for a PoseHandler. Places and directions are those of the world.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/quaternion.hpp"

class Animator;
class Transform;
enum class HumanBone : uint8_t;

Ref<Transform> BoneOf(const Animator& animator, HumanBone bone);  // none if the body has no such bone

void RotateBone(Ref<Transform> bone, Quat rotation);  // about its own joint; a missing bone is no error
void RotateBoneAround(Transform& bone, Vec3 pivot, Quat rotation);

// To where the middle joint of a limb bends, besides where it does already.
struct BendHint {
  Vec3 Added;     // in metres: a little of it decides for a limb that is nearly straight
  Vec3 Fallback;  // if it is straight even then
};

// Turns an arm or a leg so that its end comes as near to the target as it can. The end keeps its local rotation.
void SolveTwoBoneIk(Transform& upper, Transform& lower, const Transform& end, Vec3 target, BendHint hint);

Vec3 ToRotationVector(Quat rotation);  // the axis times the angle in radians, the shorter way round
Quat FromRotationVector(Vec3 vector);

Quat TiltTowards(Vec3 normal, float mostDegrees);  // turns "up" to the normal of the ground, or as far as is allowed
