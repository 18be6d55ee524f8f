// Lets physics move a character's bones, until it is deactivated. The caller has to disable the Animator meanwhile.
#pragma once
#include <vector>

#include "engine/math/vector.hpp"
#include "engine/scene/component.hpp"

class RigidBody;

class Ragdoll : public Component {
 public:
  void Activate(Vec3 origin, float pushForce);  // also pushes the body away from `origin`
  void Deactivate();

  void Describe(Fields& f) override;

 private:
  std::vector<Ref<RigidBody>> _bodies;
  Ref<Transform> _root;
};
