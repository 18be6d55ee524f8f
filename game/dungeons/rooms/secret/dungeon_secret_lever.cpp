/*
 * Plays the player's touch animation and opens the room at its hit event, refusing further pulls
 * while one is under way.
 */
#include "game/dungeons/rooms/secret/dungeon_secret_lever.hpp"

#include "game/animation/character_animator.hpp"
#include "game/dungeons/rooms/secret/dungeon_secret_room.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(DungeonSecretLever);

bool DungeonSecretLever::CanInteract() const { return !_isPressed && _room && _room->CanPull(); }

void DungeonSecretLever::Interact(IInteraction&, PlayerInteractor& interactor) {
  if (CanInteract()) Press(&interactor.Player()).Detach();
}

Task<> DungeonSecretLever::Press(Ref<Player> hero) {
  const auto pulling = hero->Animator()->PlayLocked(PlayerEquipment::TouchAnimation);
  if (!pulling->EntranceSuccess()) co_return;
  // Set only once the animation has been let in, so a refused one leaves the lever free. The guard
  // below clears it even if the hit never comes.
  _isPressed = true;
  const Finally done{[this] { _isPressed = false; }};
  hero->Mover().RotateToTarget(Tf().Position());
  // The room is tested again after the wait, and Pull checks for itself whether it may still open.
  if (co_await pulling->WaitForEvent("Hit") && _room) _room->Pull();
}

void DungeonSecretLever::Describe(Fields& f) { f("room", _room, Fill::Required); }
