#include "game/masteries/mastery_targeting.hpp"

#include "game/animation/character_animator.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

namespace MasteryTargeting {
bool IsAble(const Player& player) {
  return player.Health()->IsAlive() && !player.IsFrozenOrPetrified() && !player.IsStunned();
}

bool IsFree(const CharacterAnimator& animator) { return animator.IsNot("interacting"); }

bool CanAct(const Player& player) { return IsAble(player) && IsFree(*player.Animator()); }

bool CanMoveBody(const Player& player) {
  const PlayerMover& mover = player.Mover();
  return mover.IsEffectivelyGrounded() && !mover.MoverDisabler.IsActive() && !mover.MovementDeactivator.IsActive();
}

bool CanMove(const Player& player) { return CanAct(player) && CanMoveBody(player); }
}  // namespace MasteryTargeting
