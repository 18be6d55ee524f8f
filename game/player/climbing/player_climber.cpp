#include "game/player/climbing/player_climber.hpp"

#include "game/animation/character_animator.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

PlayerClimber::PlayerClimber(PlayerMover& mover) : Entity(&mover), _mover(mover) {}

CharacterAnimator& PlayerClimber::Animator() const { return *_mover.Player().Animator(); }

void PlayerClimber::LetGo() {
  if (_ladder.Id()) LeaveLadder();
  if (_ledge.Id()) LeaveLedge();
}

// Checks the ids, since he must let go of a ladder or ledge even if it was unloaded with its scene.
void PlayerClimber::LetGoIfThrownOff() {
  if (_ladder.Id() && Animator().IsNot("ladder")) LeaveLadder();
  if (_ledge.Id() && Animator().IsNot("ledge")) LeaveLedge();
}

void PlayerClimber::Update() {
  if (_ladder)
    UpdateLadderMovement();
  else if (_ledge)
    UpdateLedgeMovement();
}
