/*
 * Adds a falling floor to the thrust cycle: its pieces are kinematic until the first press frees
 * them.
 */
#include "game/dungeons/traps/moving/dungeon_trap_wall_pit.hpp"

#include "engine/physics/joints.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/props/pressure_plate.hpp"

REGISTER_TYPE(DungeonTrapWallPit);

void DungeonTrapWallPit::OnFirstFrame() {
  DungeonThrustTrap::OnFirstFrame();
  for (auto piece : _ragdoll) piece->SetKinematic(true);
}

void DungeonTrapWallPit::SetActive(bool active) {
  _isActive = active;
  if (active) return;
  Plate().Joint()->Tf().SetLocalPosition({});
  Plate().Freeze();
}

void DungeonTrapWallPit::OnTriggered() {
  // Runs at the press, before the trigger delay, so by default the floor drops 0.5 s ahead of the
  // wall.
  for (auto piece : _ragdoll) piece->SetKinematic(false);
  PitChanged.RaiseLogged(true);
}

void DungeonTrapWallPit::Describe(Fields& f) {
  DungeonThrustTrap::Describe(f);
  f("ragdoll", _ragdoll);
}
