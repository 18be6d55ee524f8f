// A heavy box that the hero pushes, pulls and turns. While he holds it, a character controller moves it; otherwise it
// is an ordinary rigid body.
#pragma once
#include "game/world/pulling/pullable.hpp"

class CharacterController;

class MovableCrateIntractable : public Pullable {
 public:
  // How far the hero and the crate may drift apart before he lets go.
  static constexpr float MaxYOffset = 0.5f, MaxXZOffset = 0.25f;

  RigidBody& Body() const { return *_body; }
  ::Collider& Collider() const { return *_collider; }
  CharacterController& Controller() const { return *_controller; }

  bool CanInteract() const override;
  void SetCanInteract(bool canInteract) { _canInteract = canInteract; }
  void LieForGood();  // fixes the crate for good where it is; the hero lets go of it

  void Move(PlayerPullInteractor& by) override;
  void Attach(PlayerPullInteractor& by) override;
  void Detach(PlayerPullInteractor& by) override;

  void OnCreated() override;
  void OnCollisionStay(const Collision& collision) override;
  void OnControllerHit(const ControllerHit& hit) override;
  void Describe(Fields& f) override;

 private:
  ::Collider& Handle() const override { return *_collider; }
  Transform& Center() const override { return Tf(); }
  bool CanTurn() const override { return true; }
  void MakeReady(double seconds) override;
  bool Slide(PlayerMover& mover) override;
  void Turn(PlayerMover& mover) override;
  void SetWalking(bool walks);

  Ref<RigidBody> _body;
  Ref<::Collider> _collider;
  Ref<CharacterController> _controller;
  Vec3 _initialGrabOffset;
  bool _canInteract = true;
};
