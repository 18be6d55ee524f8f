// When a thing breaks, the bodies that rest on it begin to fall.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"

class Health;
class RigidBody;

class WakeUpOnDeath : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<Health> _health;
  std::vector<Ref<RigidBody>> _toWakeUp;
};
