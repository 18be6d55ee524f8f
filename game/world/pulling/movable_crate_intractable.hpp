// A heavy box that the hero pushes, pulls and turns. Left alone it is a body like any other; held, it walks as he does.
#pragma once
#include "game/world/pulling/pullable.hpp"

class CharacterController;

class MovableCrateIntractable : public Pullable {
 public:
  static constexpr float MaxYOffset = 0.5f, MaxXZOffset = 0.25f;  // how far he and it may drift before he lets go

  RigidBody& Body() const { return *_body; }
  ::Collider& Collider() const { return *_collider; }
  CharacterController& Controller() const { return *_controller; }

  bool CanInteract() const override;
  void SetCanInteract(bool canInteract) { _canInteract = canInteract; }
  void LieForGood();  // nobody moves it any more, and it doesn't fall; whoever holds it lets go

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
