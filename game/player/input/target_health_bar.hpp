// The health bar over a target. It is a mesh in the world, so that even a crowd of bars costs the interface no layout.
#pragma once
#include "engine/scene/transform.hpp"

class Health;

class TargetHealthBar : public Component {
 public:
  void Follow(Health& health);
  float Value() const { return _fill->LocalScale().X; }  // 0 to 1

  void Describe(Fields& f) override { f("fill", _fill, Fill::Required); }

 private:
  Ref<Transform> _fill;  // stretches from its left end
};
