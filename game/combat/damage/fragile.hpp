// A thing that breaks when the hero rolls, falls or sprints into it.
#pragma once
#include "engine/scene/component.hpp"

class Health;

class Fragile : public Component {
 public:
  ::Health& Health() const { return *_health; }
  void Describe(Fields& f) override { f("health", _health, Fill::Parent); }

 private:
  Ref<::Health> _health;
};
