/*
 * Switches a navigation obstacle along with a floor pit: off at creation, then on or off as the
 * pit reports its changes.
 */
#include "game/dungeons/traps/trap_pit_nav_mesh_obstacle.hpp"

REGISTER_TYPE(TrapPitNavMeshObstacle);

void TrapPitNavMeshObstacle::OnCreated() {
  _obstacle->SetEnabled(false);
  if (!_trap) return;
  _trap->PitChanged.Add(this, [this](bool open) {
    if (_obstacle) _obstacle->SetEnabled(open);
  });
}

void TrapPitNavMeshObstacle::Describe(Fields& f) {
  f("obstacle", _obstacle, Fill::Self);
  f("trap", _trap);
}
