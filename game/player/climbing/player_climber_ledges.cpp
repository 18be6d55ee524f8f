// Jumping up to a ledge, shuffling along it while his strength lasts, and dropping.
#include "engine/camera/camera.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/player/climbing/player_climber.hpp"
#include "game/player/defence/stamina_consumption_tags.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/hero_at_work.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
constexpr Name LedgeKey = "ledge", LedgeIdle = "Ledge-Idle";
constexpr AnimationData JumpUp{
    .Animation = "Armed-Jump", .LockLayer = true, .CrossFade = 0, .ExitFixedTimeOffset = 0.1f};
constexpr AnimationData TakeHold{.Animation = "Ledge-Grab", .LockLayer = true, .ExitFixedTimeOffset = 0.1f};
constexpr AnimationData OpenHands{.Animation = "Ledge-Drop", .LockLayer = true, .CrossFade = 0};
constexpr float LeastShufflingInput = 0.1f;
constexpr float StaminaPerSecond = 2;
}  // namespace

void PlayerClimber::EnterLedge(Ref<ILedge> ledge) {
  if (!_isGettingOn) GrabLedge(ledge).Detach();
}

Task<> PlayerClimber::GrabLedge(Ref<ILedge> ledge) {
  _isGettingOn = true;
  Finally done{[&] { _isGettingOn = false; }};
  _mover.DropAll();
  const Vec3 origin = ledge->Line().Position();
  // Projects his offset from the origin onto the line's x axis, so he jumps from the point of the
  // line nearest to him. With the origin at (0, 0, 0), the axis (1, 0, 0) and the hero at (3, 0,
  // 2), that is (3, 0, 0).
  const Vec3 below = origin + ProjectOn(_mover.Tf().Position() - origin, ledge->Line().Right());

  HeroAtWork work(_mover.Player(), LedgeKey);
  if (!co_await work.StepTo(below, ledge->Line().Rotation())) co_return;
  // An interrupted clip ends the attempt. _ledge isn't set yet, so there is no ledge to leave.
  if (!co_await Animator().Play(JumpUp)->WaitForExit()) co_return;
  if (!co_await Animator().Play(TakeHold)->WaitForExit() || !ledge) co_return;
  // Set after both clips, so hanging costs no stamina before he has taken hold. Until then
  // _isGettingOn alone makes IsClimbing true.
  _ledge = ledge;
  work.KeepHandsFree();
  Animator().Play(LedgeIdle);
}

void PlayerClimber::UpdateLedgeMovement() {
  if (Animator().IsNot("climb")) return;
  // Paid first: once he moves along the ledge, the animation layer is locked and would refuse the drop.
  PayForHanging();
  if (_mover.Player().Stamina().Value() <= 0) {
    ExitLedge();
    return;
  }

  const float push = Dot(Camera::Main()->Tf().Right(), _mover.InputMoveDirection());
  const float along = _ledge->LocalProjectedPosition(_mover.Tf().Position());
  // Past an end, only the push further outwards is refused. With the left end at -2 and the hero
  // at -2.1, a push of -0.5 leaves him idle, while 0.5 takes him back to the right.
  if (push <= -LeastShufflingInput && along >= _ledge->LocalProjectedLeft())
    Animator().PlayLocked("Ledge-Left");
  else if (push >= LeastShufflingInput && along <= _ledge->LocalProjectedRight())
    Animator().PlayLocked("Ledge-Right");
  else
    Animator().Play(LedgeIdle);
}

void PlayerClimber::PayForHanging() {
  // Pays at most once a second: after a payment at 10.0, the next falls in the first call later
  // than 11.0. The time isn't reset when he lets go, so grabbing again within that second costs
  // nothing extra. Longer gaps aren't made up for.
  if (Time::Now() <= _ledgeLastStaminaDamageAtTime + 1) return;
  _ledgeLastStaminaDamageAtTime = Time::Now();
  Player& hero = _mover.Player();
  const float price = hero.Stats().StaminaPrice(StaminaAction::Climb, StaminaPerSecond, nullptr, nullptr);
  hero.Stamina().TakeDamage(RoundToInt(price), nullptr, {ClimbStaminaConsumptionTag{}});
}

Task<> PlayerClimber::DropFromLedge() {
  // If the clip is refused or interrupted, he still holds the ledge. With his stamina gone,
  // UpdateLedgeMovement asks for the drop again while he is in a climbing state.
  if (!co_await Animator().Play(OpenHands)->WaitForExit()) co_return;
  LeaveLedge();
  _mover.DropToGroundBelow();
}

void PlayerClimber::LeaveLedge() {
  _ledge = nullptr;
  _mover.Player().Equipment().ReturnHands(LedgeKey);
}
