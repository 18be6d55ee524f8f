/*
 * Joins a puzzle to its room in two stages: Initialize builds its state at once, and Attach waits
 * for the room to awake before adding it to the exit's validators. While a task is left, Validate
 * then keeps the gates locked and shows it.
 */
#include "game/dungeons/puzzles/dungeon_puzzle.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"

void DungeonPuzzle::Initialize(const PlacedDungeonBlock& block) {
  _placed = block;
  SetUp(block);
  // Set only after SetUp, so HasTask never calls IsSolved on a puzzle without state.
  _isPlaced = true;
  Attach().Detach();
}

Task<> DungeonPuzzle::Attach() {
  co_await RoomAwakes(*this);
  _isAttached = true;
  if (_exit) _exit->InteractionValidators().Add(this);
  if (WasTouched()) WakeRisen();
  OnAttached();
}

Task<GatesValidationState> DungeonPuzzle::Validate(Ref<PlayerInteractor>) {
  if (!HasTask()) co_return GatesValidationState::Unlocked;
  SoundManager::PlaySfx(std::string("sfx-locked"), Tf().Position()).Detach();
  ShowTask();
  co_return GatesValidationState::Locking;
}

void DungeonPuzzle::WakeRisen() {
  if (_isAttached && _risen && _risen->Running()) _risen->Activator.Activate(this);
}

void DungeonPuzzle::Describe(Fields& f) {
  f("exit", _exit);
  f("risen", _risen);
}
