// Stretches its object, such as a net between two boats, in proportion to its distance from a target.
#pragma once
#include "engine/scene/transform.hpp"

class ScaleToTarget : public Component {
 public:
  void OnEnabled() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Vec3 _axis = Vec3::Forward;
  float _scaler = 1;
  Ref<Transform> _target;
  float _speed = 0.5f;
  Vec3 _scale;
};
