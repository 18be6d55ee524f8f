/*
 * Eases the transform that holds the shield towards one of four reference poses, chosen from the
 * active hands and the body animation of the mover's player. Without a shield in hand the pose
 * stays as it was. The four reference transforms must be set, because UpdateWith dereferences them
 * directly.
 */
#include "game/player/movement/shield_holder_position.hpp"

#include "game/animation/character_animator.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(PlayerMoverExtension_ScutumShieldPosition);

namespace {
constexpr Name BlockingStates[] = {"Movement-Block-Shield", "shield_off_guard_block_light_01",
                                   "shield_off_guard_block_heavy_01"};
constexpr float LeastWalkingSpeed = 0.1f;
}  // namespace

void PlayerMoverExtension_ScutumShieldPosition::Describe(Fields& f) {
  f("speed", _speed);
  f("idlePosition", _idlePosition, Fill::Required);
  f("idlePositionMovement", _idlePositionMovement, Fill::Required);
  f("idleOneHandUpPosition", _idleOneHandUpPosition, Fill::Required);
  f("blockPosition", _blockPosition, Fill::Required);
}

void PlayerMoverExtension_ScutumShieldPosition::UpdateWith(PlayerMover& mover) {
  const PlayerHands hands = mover.Player().Equipment().ActiveHands();
  if (!hands.IsShielded()) return;
  const Animator& animator = mover.Player().Animator()->Animator();
  // During a cross-fade the state being entered counts, so the shield starts towards its blocking
  // place together with the arm.
  const StateInfo state = animator.InTransition(0) ? animator.Next(0) : animator.Current(0);
  // Blocking wins over a raised hand, and that over walking. The sign of y doesn't matter: -0.5
  // walks as much as 0.5.
  const Transform& target = Contains(BlockingStates, state.ShortName)           ? *_blockPosition
                            : hands.IsUpHand()                                  ? *_idleOneHandUpPosition
                            : std::abs(animator.Float("y")) > LeastWalkingSpeed ? *_idlePositionMovement
                                                                                : *_idlePosition;
  // At speed 20 a frame of 0.02 s covers 0.4 of the remaining way, so the motion slows down as it
  // nears the target.
  const float share = float(Time::Delta()) * _speed;
  Tf().SetPose(Lerp(Tf().Position(), target.Position(), share), Slerp(Tf().Rotation(), target.Rotation(), share));
}
