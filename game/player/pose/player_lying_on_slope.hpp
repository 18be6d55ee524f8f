// Animations of a lying hero are made for level ground. This turns and lifts him to fit the ground that is there.
#pragma once
#include <optional>

#include "engine/animation/animator.hpp"
#include "engine/scene/layers.hpp"

class Player;

class PlayerLyingOnSlope : public Component, public PoseHandler {
 public:
  bool IsLying() const { return _stateWeight > 0; }

  void OnCreated() override;
  void OnAnimatorPose(Animator& animator) override;
  void Describe(Fields& f) override;

 private:
  struct Fit {
    Quat Tilt;
    float HeightOffset = 0;
  };
  bool IsInLyingState(const Animator& animator) const;
  std::optional<Vec3> TryGetGround(Vec3 point) const;
  std::optional<Fit> TryFitGround(Vec3 feet, Vec3 body) const;

  Ref<Player> _player;
  std::vector<Name> _lyingStates{"Armed-Knockdown", "Falled", "Armed-Getup1", "Armed-Revive1"};
  LayerMask _groundLayers{1};
  float _rayHeight = 1, _rayDepth = 2, _sideOffset = 0.3f;
  Vec2 _lyingBodyAngle{30, 70};  // degrees from upright: the correction grows from none at X to all at Y
  float _maxSlopeAngle = 35, _maxHeightOffset = 0.3f, _smoothTime = 0.1f, _stateFadeDuration = 0.2f;

  Ref<Transform> _hips, _head, _leftFoot, _rightFoot;
  float _stateWeight = 0;
  Fit _fit;  // smoothed
};
