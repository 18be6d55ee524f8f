// Corrections to a finished pose, for PoseHandlers and late callbacks. Positions and directions are in world space.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/quaternion.hpp"

class Animator;
class Transform;
enum class HumanBone : uint8_t;

Ref<Transform> BoneOf(const Animator& animator, HumanBone bone);  // null if the body isn't humanoid, or lacks it

void RotateBone(Ref<Transform> bone, Quat rotation);  // about its own joint; does nothing for null
void RotateBoneAround(Transform& bone, Vec3 pivot, Quat rotation);

// Decides in which direction a limb bends at its middle joint if it is straight, or nearly so.
struct BendHint {
  Vec3 Added;     // in metres, added to the joint's offset; matters for a limb that is nearly straight
  Vec3 Fallback;  // used if the limb is straight even then
};

// Turns an arm or a leg so that its end comes as near to the target as it can. The end keeps its local rotation.
void SolveTwoBoneIk(Transform& upper, Transform& lower, const Transform& end, Vec3 target, BendHint hint);

Vec3 ToRotationVector(Quat rotation);  // the axis times the angle in radians, the shorter way round
Quat FromRotationVector(Vec3 vector);

Quat TiltTowards(Vec3 normal, float mostDegrees);  // turns "up" towards the ground's normal, at most this far
