// Turns its object towards a target, lagging behind it.
#pragma once
#include "engine/scene/transform.hpp"

class LookAtTarget : public Component {
 public:
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  bool _forward = true, _right = false, _up = false;  // the first of these axes that is true points at it
  Ref<Transform> _target;
  float _speed = 0.5f;
  Vec3 _lookAtTarget;
};
