// Switches a model between its animation and its ragdoll, as often as one likes.
#pragma once
#include "engine/animation/animator.hpp"

class Ragdoll;
class RigidBody;

class AnimationBoneWanderCorrection : public Component {
 public:
  void EnableRagdoll();
  void DisableRagdoll();
  bool GetRagdollStatus() const { return _ragdollStatus; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<Animator> _animator;
  Ref<Ragdoll> _ragdoll;
  std::vector<Ref<RigidBody>> _boneRigidbodies;
  std::vector<Vec3> _restingPositions;
  bool _ragdollStatus = false;
};
