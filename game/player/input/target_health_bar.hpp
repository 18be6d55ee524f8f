// The bar over a target: a mesh in the world, so that a crowd of them costs no layout.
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
