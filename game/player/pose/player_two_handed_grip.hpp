// Animations hold a weapon in the right hand. This brings the left hand to the handle of melee weapons that need both.
#pragma once
#include "engine/animation/animator.hpp"

class Player;

class PlayerTwoHandedGrip : public Component, public PoseHandler {
 public:
  void OnCreated() override;
  void OnAnimatorPose(Animator& animator) override;
  void Describe(Fields& f) override;

 private:
  bool IsGripping() const;

  Ref<Player> _player;
  float _handsApart = 0.2f;  // in metres along the handle
  float _fadeDuration = 0.15f;

  Ref<Transform> _upper, _lower, _left, _right;
  float _weight = 0;
};
