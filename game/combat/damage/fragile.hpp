// Marks an object that breaks when the hero rolls, falls or sprints into it, or when something heavy hits it.
#pragma once
#include "engine/scene/component.hpp"

class Health;

class Fragile : public Component {
 public:
  void Break();
  void Describe(Fields& f) override { f("health", _health, Fill::Parent); }

 private:
  Ref<Health> _health;
};
