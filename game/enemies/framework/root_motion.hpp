// Lets an enemy's animation move and turn it, through its agent or its capsule.
#pragma once
#include "engine/animation/animator.hpp"
#include "engine/physics/character_controller.hpp"
#include "game/core/activation_stack.hpp"

class AI;
class NavAgent;

// Stands beside the animator. What the file leaves out is taken from its own object or the nearest above.
class RootMotion : public Component, public RootMotionHandler {
 public:
  ActivationStack MovementDeactivator, RotationDeactivator;
  MoveFlags CollisionFlags() const { return _collisionFlags; }  // of the capsule's last move

  void OnAnimatorMove(Animator& animator) override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  float FreeShare(Vec3 way) const;

  Ref<AI> _ai;
  Ref<NavAgent> _mover;  // moved in the capsule's place while it is on the mesh
  Ref<CharacterController> _controller;
  MoveFlags _collisionFlags = MoveFlags::None;
};
