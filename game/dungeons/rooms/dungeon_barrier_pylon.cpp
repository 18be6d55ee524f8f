/*
 * Shows the state of one pylon and passes the player's touch on to the puzzle, which decides
 * whether a hold may start and drives the lights.
 */
#include "game/dungeons/rooms/dungeon_barrier_pylon.hpp"

#include "game/dungeons/rooms/dungeon_barrier_puzzle.hpp"

REGISTER_TYPE(DungeonBarrierPylon);

void DungeonBarrierPylon::Bind(DungeonBarrierPuzzle& puzzle, int index, bool isOff) {
  // Only the first Bind reads the full size, because at a later one the orb may be shrunk by a
  // hold.
  if (!_puzzle) _orbScale = _orb->LocalScale();
  _puzzle = &puzzle;
  _index = index;
  Show(isOff);
}

void DungeonBarrierPylon::Show(bool isOff) {
  ShowProgress(0);
  _lit->SetActive(!isOff);
  _dark->SetActive(isOff);
}

void DungeonBarrierPylon::ShowProgress(float progress) {
  // With _heldScale at 0.3, a progress of 0.5 gives 0.65 of the full size.
  _orb->SetLocalScale(_orbScale * Lerp(1.f, _heldScale, progress));
}

bool DungeonBarrierPylon::CanInteract() const { return _puzzle && _puzzle->CanStart(_index); }

void DungeonBarrierPylon::Interact(IInteraction&, PlayerInteractor&) {
  if (CanInteract()) _puzzle->BeginHold(_index);
}

void DungeonBarrierPylon::Describe(Fields& f) {
  f("orb", _orb, Fill::Required);
  f("lit", _lit, Fill::Required);
  f("dark", _dark, Fill::Required);
  f("heldScale", _heldScale);
}
