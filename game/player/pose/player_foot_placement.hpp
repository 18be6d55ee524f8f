// Plants the hero's feet on steps and slopes: his hips sink to the lower foot, and each leg bends to its own ground.
#pragma once
#include <array>
#include <optional>

#include "engine/animation/animator.hpp"
#include "engine/physics/collider.hpp"

class Player;
class PlayerLyingOnSlope;

class PlayerFootPlacement : public Component, public PoseHandler {
 public:
  void OnCreated() override;
  void OnAnimatorPose(Animator& animator) override;
  void Describe(Fields& f) override;

 private:
  struct Leg {
    Ref<Transform> Upper, Lower, Foot, Toes;
    float Offset = 0;  // of the ground below this foot, relative to the hero's position
    Quat Tilt;         // of that ground

    bool IsValid() const { return Upper && Lower && Foot; }
    void Reset() {
      Offset = 0;
      Tilt = {};
    }
  };
  bool IsActive() const;
  std::optional<CastHit> TryGetGround(Vec3 foot) const;
  void Measure(Leg& leg, float seconds) const;
  void Place(const Leg& leg, Vec3 target) const;

  Ref<Player> _player;
  Ref<PlayerLyingOnSlope> _lyingOnSlope;
  std::vector<Name> _offWhile{"roll", "sit", "sit-one-knee"};
  float _rayHeight = 0.6f, _rayDepth = 0.6f, _footRadius = 0.05f;
  float _maxStepUp = 0.35f, _maxStepDown = 0.45f, _maxFootAngle = 30;
  float _footSmoothTime = 0.05f, _hipsSmoothTime = 0.1f, _fadeDuration = 0.2f, _airGrace = 0.15f;

  Ref<Transform> _hips;
  Leg _leftLeg, _rightLeg;
  float _weight = 0, _hipsOffset = 0, _airTime = 0;
};
