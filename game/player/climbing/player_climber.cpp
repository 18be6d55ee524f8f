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

// By their ids, so that one that has gone with its scene is let go of too.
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
