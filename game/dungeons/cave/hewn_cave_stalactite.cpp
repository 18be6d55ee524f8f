#include "game/dungeons/cave/hewn_cave_stalactite.hpp"

#include "game/player/interaction/generic_player_trigger.hpp"

REGISTER_TYPE(HewnCaveStalactite);

void HewnCaveStalactite::Initialize(const PlacedDungeonBlock& placed) {
  DungeonRoofFall::Initialize(placed);
  _waiting = {};
  if (!IsFallen() && _wake) _waiting = _wake->Activator.Activated.Subscribe(this, &DungeonRoofFall::FallByPlayer);
}

void HewnCaveStalactite::Describe(Fields& f) {
  DungeonRoofFall::Describe(f);
  f("wake", _wake);
}
