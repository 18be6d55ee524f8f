// Twists a body now and then, so that it seems to struggle.
#pragma once
#include "engine/physics/rigid_body.hpp"
#include "game/core/ranged_float.hpp"

class BodyPuncher : public Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override { _puncher.Cancel(); }
  void Describe(Fields& f) override;

 private:
  Task<> Punch(CancelToken token);

  Ref<RigidBody> _body;
  RangedFloat _punchRotationY{10, 20};
  RangedFloat _punchFrequency{0.5f, 3};  // seconds between two twists
  ForceMode _forceMode = ForceMode::Impulse;
  CancelSource _puncher;
};
