// Grass, flowers and pebbles: too many to be placed by hand, and of no matter to any rule.
#pragma once
#include <vector>

#include "engine/render/mesh_renderer.hpp"

// Strews copies of its children over a ground mesh, the same way each time: not on roads, sand or steep slopes.
class Undergrowth : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override {
    f("ground", _ground, Fill::Required);
    f("tries", _tries);
    f("seed", _seed);
  }

 private:
  Ptr<Mesh> _ground;
  int _tries = 300, _seed = 0;
};
