// Marks a collider that only limits where characters can walk. Flying bats and projectiles pass through it.
#pragma once
#include "engine/physics/collider.hpp"

class InvisibleWall : public Component {
 public:
  void Describe(Fields& f) override { f("collider", _collider); }

 private:
  Ref<Collider> _collider;  // may be null: no code reads it
};
