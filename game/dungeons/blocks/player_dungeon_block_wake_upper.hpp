// A component of the hero in a dungeon. It keeps the scenes of the blocks around him loaded.
#pragma once
#include <vector>

#include "engine/physics/collider.hpp"

class PlayerDungeonBlockWakeUpper : public Component {
 public:
  static constexpr float Radius = 25;
  static constexpr double Period = 1;  // seconds of game time

  void OnEnabled() override { _next = 0; }
  void OnFrame() override;

 private:
  double _next = 0;
  std::vector<Ref<Collider>> _around;
};
