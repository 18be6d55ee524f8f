// Closes the paths over a pit while it is open.
#pragma once
#include "engine/navigation/nav_piece.hpp"
#include "game/props/floor_pit_trap.hpp"

class TrapPitNavMeshObstacle : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<NavObstacle> _obstacle;
  Ref<IFloorPitTrap> _trap;
};
