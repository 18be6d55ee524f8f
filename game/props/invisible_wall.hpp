// Marks a collider that projectiles and flying bats pass through, such as the border of the land.
#pragma once
#include "engine/physics/collider.hpp"

class InvisibleWall : public Component {
 public:
  void Describe(Fields& f) override { f("collider", _collider); }

 private:
  Ref<Collider> _collider;  // may be null: no code reads it
};
