// Marks a collider that only bounds where one may walk. Those who fly pass through it.
#pragma once
#include "engine/physics/collider.hpp"

class InvisibleWall : public Component {
 public:
  void Describe(Fields& f) override { f("collider", _collider); }

 private:
  Ref<Collider> _collider;  // left out where the land adds it
};
