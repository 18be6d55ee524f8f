/*
 * Turns single bones and pairs of bones in world space, and converts rotations to vectors and
 * back. SolveTwoBoneIk first turns the upper bone to put the middle joint in its place, then the
 * lower bone to point at the target.
 */
#include "engine/animation/bone_bending.hpp"

#include "engine/animation/animator.hpp"
#include "engine/scene/scene_object.hpp"

Ref<Transform> BoneOf(const Animator& animator, HumanBone bone) {
  const Ref<SceneObject> object = animator.Bone(bone);
  return object ? &object->Tf() : nullptr;
}

void RotateBone(Ref<Transform> bone, Quat rotation) {
  if (bone) bone->SetRotation(Normalized(rotation * bone->Rotation()));
}

void RotateBoneAround(Transform& bone, Vec3 pivot, Quat rotation) {
  bone.SetPose(pivot + rotation * (bone.Position() - pivot), Normalized(rotation * bone.Rotation()));
}

void SolveTwoBoneIk(Transform& upper, Transform& lower, const Transform& end, Vec3 target, BendHint hint) {
  constexpr float Shortest = 1e-4f, Slack = 0.001f;  // Slack keeps the limb from being fully straight or folded
  const Vec3 root = upper.Position(), toMiddle = lower.Position() - root, toTarget = target - root;
  const float upperLength = Length(toMiddle), lowerLength = Distance(lower.Position(), end.Position());
  if (std::min({Length(toTarget), upperLength, lowerLength}) < Shortest) return;

  const Vec3 straight = Normalized(toTarget);
  // For bones of 0.5 and 0.4, the reach stays between 0.101 and 0.899.
  const float reach = std::min(std::max(Length(toTarget), std::abs(upperLength - lowerLength) + Slack),
                               upperLength + lowerLength - Slack);
  if (reach <= 0) return;
  // Only the part at a right angle to the target's direction decides where the joint bends to.
  Vec3 bend = ProjectOnPlane(toMiddle + hint.Added, straight);
  if (Length(bend) < Shortest) bend = ProjectOnPlane(hint.Fallback, straight);

  // The law of cosines: with bones of 0.5 and a reach of 0.6, the cosine is 0.36 / 0.6 = 0.6, so
  // the joint lies 0.3 along the line and 0.4 beside it.
  const float squares = upperLength * upperLength + reach * reach - lowerLength * lowerLength;
  const float cosine = std::clamp(squares / (2 * upperLength * reach), -1.f, 1.f);
  RotateBone(&upper, Quat::FromTo(toMiddle, straight * cosine + Normalized(bend) * std::sqrt(1 - cosine * cosine)));
  // Read again, since turning the upper bone has moved it.
  const Vec3 middle = lower.Position();
  RotateBone(&lower, Quat::FromTo(end.Position() - middle, target - middle));
}

Vec3 ToRotationVector(Quat rotation) {
  constexpr float LeastAngle = ToRadians(0.001f);
  // A quaternion and its negative are the same rotation; the sign picks the one of at most 180
  // degrees.
  const Vec3 axis = Vec3{rotation.X, rotation.Y, rotation.Z} * Sign(rotation.W);
  const float sine = Length(axis), angle = 2 * std::atan2(sine, std::abs(rotation.W));
  // Returning zero for tiny angles also avoids dividing by a sine of zero.
  return angle <= LeastAngle ? Vec3::Zero : axis * (angle / sine);
}

Quat FromRotationVector(Vec3 vector) {
  const float angle = Length(vector);
  return angle > 0 ? Quat::AngleAxis(ToDegrees(angle), vector / angle) : Quat::Identity;
}

Quat TiltTowards(Vec3 normal, float mostDegrees) {
  return RotateTowards(Quat::Identity, Quat::FromTo(Vec3::Up, normal), mostDegrees);
}
