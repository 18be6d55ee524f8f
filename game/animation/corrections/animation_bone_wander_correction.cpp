/*
 * Records where each listed bone rests when the component is created, and writes those positions
 * back when the model leaves its ragdoll.
 */
#include "game/animation/corrections/animation_bone_wander_correction.hpp"

#include "engine/physics/rigid_body.hpp"
#include "game/animation/ragdoll.hpp"

REGISTER_TYPE(AnimationBoneWanderCorrection);

void AnimationBoneWanderCorrection::OnCreated() {
  // Shares its indices with _boneRigidbodies, so that list has to keep its order and length from
  // here on.
  for (const auto body : _boneRigidbodies) _restingPositions.push_back(body->Tf().LocalPosition());
}

void AnimationBoneWanderCorrection::EnableRagdoll() {
  _animator->SetEnabled(false);
  _ragdoll->Activate(Tf().Position(), 0);
  _ragdollStatus = true;
}

// Moves back the bones that physics has pulled out of their joints, since animation only rotates most of them.
void AnimationBoneWanderCorrection::DisableRagdoll() {
  // The positions are written between the end of the ragdoll and the start of the animator, so
  // that neither is active meanwhile.
  _ragdoll->Deactivate();
  for (size_t i = 0; i < _restingPositions.size(); ++i)
    if (const auto body = _boneRigidbodies[i]) body->Tf().SetLocalPosition(_restingPositions[i]);
  _animator->SetEnabled(true);
  _ragdollStatus = false;
}

void AnimationBoneWanderCorrection::Describe(Fields& f) {
  f("animator", _animator, Fill::Self);
  f("ragdoll", _ragdoll, Fill::Self);
  f("boneRigidbodies", _boneRigidbodies, Fill::Child);
}
