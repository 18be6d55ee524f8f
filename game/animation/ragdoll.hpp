// Hands a body from its animation to physics, and back.
#pragma once
#include <vector>

#include "engine/math/vector.hpp"
#include "engine/scene/component.hpp"

class RigidBody;

class Ragdoll : public Component {
 public:
  void Activate(Vec3 origin, float pushForce);  // and throws it away from the origin
  void Deactivate();

  void Describe(Fields& f) override;

 private:
  std::vector<Ref<RigidBody>> _bodies;
  Ref<Transform> _root;
};
