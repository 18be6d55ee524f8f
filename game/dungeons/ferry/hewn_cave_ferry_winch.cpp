/*
 * Passes the hero's pull on to the ferry, which decides whether it is possible, and turns the
 * wheel by the distance moved. Until Bind has been called, the winch can't be used.
 */
#include "game/dungeons/ferry/hewn_cave_ferry_winch.hpp"

#include "game/dungeons/ferry/hewn_cave_ferry.hpp"

REGISTER_TYPE(HewnCaveFerryWinch);

bool HewnCaveFerryWinch::CanInteract() const { return _ferry && _ferry->CanPull(); }

void HewnCaveFerryWinch::Interact(IInteraction&, PlayerInteractor&) {
  if (CanInteract()) _ferry->BeginPull();
}

void HewnCaveFerryWinch::Spin(float metres) {
  constexpr float degreesPerMetre = 120;
  // Half a metre turns the wheel by 60 degrees, added to its present rotation.
  if (_wheel) _wheel->SetLocalRotation(_wheel->LocalRotation() * Quat::AngleAxis(metres * degreesPerMetre, _turnAxis));
}

void HewnCaveFerryWinch::Describe(Fields& f) {
  f("wheel", _wheel);
  f("turnAxis", _turnAxis);
}
