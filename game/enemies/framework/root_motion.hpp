// Lets an enemy's animation turn it, and move it through its agent or its capsule.
#pragma once
#include "engine/animation/animator.hpp"
#include "engine/physics/character_controller.hpp"
#include "game/core/activation_stack.hpp"

class AI;
class NavAgent;

// It is on the animator's object. References that the file leaves out are taken from there, or from the nearest object
// above.
class RootMotion : public Component, public RootMotionHandler {
 public:
  ActivationStack MovementDeactivator, RotationDeactivator;
  MoveFlags CollisionFlags() const { return _collisionFlags; }  // of the capsule's last move by an animation

  void OnAnimatorMove(Animator& animator) override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  float FreeShare(Vec3 way) const;

  Ref<AI> _ai;
  Ref<NavAgent> _mover;  // moved instead of the capsule while it is on the mesh
  Ref<CharacterController> _controller;
  MoveFlags _collisionFlags = MoveFlags::None;
};
