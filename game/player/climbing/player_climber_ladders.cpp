// Getting onto a ladder, up and down it, and off at either end.
#include "engine/camera/camera.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/animation/character_animator.hpp"
#include "game/player/climbing/player_climber.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/hero/hero_achievements.hpp"
#include "game/player/interaction/hero_at_work.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

namespace {
constexpr Name LadderKey = "ladder";
constexpr Name OnTop = "Climb-Ladder-On-Top", OnBottom = "Climb-Ladder-On-Bottom";
constexpr Name OffTop = "Climb-Ladder-Off-Top", OffBottom = "Climb-Ladder-Off-Bottom";
constexpr Name LadderUp = "Climb-Ladder-Up", LadderDown = "Climb-Ladder-Down", LadderIdle = "Climb-Ladder-Idle";
constexpr float LeastClimbingInput = 0.1f;
constexpr float SecondsPerBodyHeight = 0.5f;  // how much of the dismount's clip is skipped if he has climbed too far
constexpr float FreeBeforeDismountEnds = 0.6f;
constexpr double SettleSeconds = 0.15;  // shorter than the fade into walking: once that ends, he collides again
}  // namespace

void PlayerClimber::EnterLadder(Ref<ILadder> ladder, LadderEnd end) {
  if (!_isGettingOn) MountLadder(ladder, end).Detach();
}

Task<> PlayerClimber::MountLadder(Ref<ILadder> ladder, LadderEnd end) {
  _isGettingOn = true;
  // Cleared on every way out. If it stayed set after a failed approach, EnterLadder and EnterLedge
  // would do nothing from then on.
  Finally done{[&] { _isGettingOn = false; }};
  _mover.DropAll();
  HeroAtWork work(_mover.Player(), LadderKey);
  // The ladder is tested again after the wait, as it may have been unloaded while he stepped up to
  // it.
  if (!co_await work.StepTo(ladder->EntranceAt(end)) || !ladder) co_return;

  const auto mounting = Animator().PlayLocked(end == LadderEnd::Top ? OnTop : OnBottom);
  if (!mounting->EntranceSuccess()) co_return;
  // Set only once the mounting clip has been entered. From here on, LetGo and LetGoIfThrownOff can
  // end the climb.
  _ladder = ladder;
  // LeaveLadder gives the hands back under the same LadderKey.
  work.KeepHandsFree();
  if (co_await mounting->WaitForExit()) Animator().Play(LadderIdle);
}

void PlayerClimber::UpdateLadderMovement() {
  const Name current = Animator().GetCurrentAnimation();
  const bool getsOnOrOff = current == OnTop || current == OnBottom || current == OffTop || current == OffBottom;
  // Zero while he gets on or off, so that input can't begin a step or a second dismount during
  // those clips.
  const float push = getsOnOrOff ? 0 : Dot(Camera::Main()->Tf().Up(), _mover.InputMoveDirection());
  const bool moveUp = push > LeastClimbingInput, moveDown = push < -LeastClimbingInput;

  // The top is measured from his head and the bottom from his feet. With feet at 8, a height of 2
  // and the top exit at 9.5, aboveTop is 0.5.
  const float feet = _mover.Tf().Position().Y;
  const float aboveTop = feet + _mover.Mover().Height() - _ladder->ExitAt(LadderEnd::Top).Position().Y;
  const float belowBottom = _ladder->ExitAt(LadderEnd::Bottom).Position().Y - feet;
  // The running clip counts as well as the input, since a step can carry him past the end after he
  // has stopped pushing.
  const bool atTop = aboveTop > 0 && (moveUp || current == LadderUp);
  const bool atBottom = belowBottom > 0 && (moveDown || current == LadderDown);
  if (atTop || atBottom)
    Dismount(atBottom ? LadderEnd::Bottom : LadderEnd::Top, atTop ? aboveTop : belowBottom).Detach();

  if (Animator().IsNot("climb")) return;
  if (moveUp || moveDown)
    Animator().PlayLocked(moveUp ? LadderUp : LadderDown);
  else
    Animator().Play(LadderIdle);
}

Task<> PlayerClimber::Dismount(LadderEnd end, float overshoot) {
  // Read now, because LeaveLadder clears _ladder before the tween needs the position.
  const Vec3 exit = _ladder->ExitAt(end).Position();
  // The further he has overshot, the later the clip starts: at a height of 2, an overshoot of 0.4
  // skips 0.4 / 2 * 0.5 = 0.1 seconds. The lock is ignored while he climbs, because the steps up
  // and down lock the layer too.
  const auto leaving =
      Animator().Play({.Animation = end == LadderEnd::Top ? OffTop : OffBottom,
                       .LockLayer = true,
                       .CrossFade = 0,
                       .EnterFixedTimeOffset = overshoot / _mover.Mover().Height() * SecondsPerBodyHeight,
                       .IgnoreLocked = Animator().Is("climb")});
  // If the clip is cut short, he isn't released here; LetGoIfThrownOff does that once no ladder
  // state plays.
  if (!co_await leaving->WaitForExitTime(FreeBeforeDismountEnds)) co_return;

  Animator().SetLocked(false);
  LeaveLadder();
  HeroAchievements::Increment(HeroAchievements::Ladders);
  // The clip moves him equally far on every ladder. The rest is made up here, or he might end inside the wall.
  Tweens::Move(_mover.Tf(), exit, SettleSeconds);
}

void PlayerClimber::LeaveLadder() {
  _ladder = nullptr;
  _mover.Player().Equipment().ReturnHands(LadderKey);
}
