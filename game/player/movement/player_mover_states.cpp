// The animations that the hero plays by default, and actions of the arms on top of them.
#include "game/animation/character_animator.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/locomotion_states.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

namespace {
constexpr int AdditiveLayer = 2;
constexpr Name NoneState = "None", UpperBodyActionId = "upper-body-action";
constexpr float LeastReleasingInput = 0.1f;
constexpr float MostSkidInput = 0.25f, SkidShare = 0.9f;  // up to this input, a skid plays this share of its clip
constexpr float PullSpeedDamping = 0.5f, KneelingCrossFade = 0.5f;
constexpr int HardFallThreshold = 0, ShortFallThreshold = 4;  // arguments of FallThreshold
}  // namespace

void PlayerMover::PlayLocomotion() {
  if (_charAnimator->Is("sit"))
    _charAnimator->Play("Relax-Sit-Idle");
  else if (_charAnimator->Is("sit-one-knee"))
    _charAnimator->Play({.Animation = "Floor_Sit_Idle_1", .CrossFade = KneelingCrossFade});
  else if (_charAnimator->Is("drawing") && _player->Equipment().IsBow())  // he may have put the bow away
    _charAnimator->Play("Overdraw-Arrow");
  else
    PlayStanding();

  if (IsAnimated()) _animator->SetFloat("blocking", Blocks());
  if (_charAnimator->Is("pull")) {
    const float speed = IsRotatingMovable ? LocomotionStates::PullAnimationSpeed(_flatSpeed, _pullSideClipSpeed) : 1;
    _animator->SetFloat("pull-speed", speed, PullSpeedDamping, float(Time::Delta()));
  }
  _charAnimator->Play(NoneState, AdditiveLayer);
}

void PlayerMover::PlayStanding() {
  Name state = StandingState();
  float crossFade = MovementCrossFade * _player->Exhaustion().MovementBlendScale();
  if (Stance) state = Stance->LocomotionOf(state, crossFade);
  ReleaseToMovement();

  const bool isWalk = state.Text().starts_with("Movement");
  const bool skids = isWalk && _charAnimator->Is("inertia") && Length(_moveDirection) <= MostSkidInput &&
                     _animator->Current(0).NormalizedTime < SkidShare;
  if (!skids) _charAnimator->Play({.Animation = state, .CrossFade = isWalk ? crossFade : MovementCrossFade});
}

Name PlayerMover::StandingState() const {
  const float drop = _maxY - Tf().Position().Y;
  if (drop > FallThreshold(HardFallThreshold) && !LandsSoftly()) return "Fall";
  if (drop > FallThreshold(ShortFallThreshold)) return "Armed-Fall";
  if (_player->IsStunned()) return "Stun";
  if (_charAnimator->Is("pull") && Pulling.IsActive()) return "Movement-Pull";
  if (_charAnimator->Is("carry") && Carrying.IsActive()) return "Movement-Carry-Overhead";
  if (_charAnimator->Is("item-hammer"))
    return _charAnimator->Is("item-hammer-lean") ? Name("item-hammer-lean-table-idle") : Name("item-hammer-idle");
  return LocomotionStates::LocomotionOf(_player->Equipment().ActiveHands(), Blocks());
}

// Lets walking, or raising the guard, interrupt an animation that allows it by now.
void PlayerMover::ReleaseToMovement() {
  const bool walks = Length(_moveDirection) > LeastReleasingInput, guards = _player->Blocker().WantsToBlock;
  if ((walks || guards) && _player->Attacker().AllowBlendToRun()) _charAnimator->SetLocked(false);

  auto useUp = [&](Name flag) {
    _animator->SetInteger(flag, 0);
    _charAnimator->SetLocked(false);
  };
  if (_charAnimator->Is("allow-movement-blend") &&
      (walks || (guards && _player->Exhaustion().CanBlockInterruptAttack())))
    useUp("allow-movement-blend");
  if (_charAnimator->Is("blend-lock") && _charAnimator->Is("unlock-blend")) useUp("unlock-blend");
}

bool PlayerMover::TryBeginUpperBodyAction() {
  if (_upperBodyAction || _charAnimator->IsLocked() || Pulling.IsActive() || Carrying.IsActive()) return false;
  _upperBodyAction = true;
  _charAnimator->SetHeld(true);
  SprintDisabler.Activate(UpperBodyActionId);
  UpperBodyActionStarted.RaiseLogged();
  return true;
}

Task<> PlayerMover::EndUpperBodyAction() {
  while (Alive() && _charAnimator->IsLocked(UpperLayer)) co_await Wait::NextFrame();
  if (_charAnimator) _charAnimator->SetHeld(false);
  SprintDisabler.TryDeactivate(UpperBodyActionId);
  _upperBodyAction = false;
  UpperBodyActionEnded.RaiseLogged();
}

// While the hero's arms are busy, SetHeld keeps animations of the whole body from starting. One that starts
// nevertheless, such as a roll or a flinch, ends the action of the arms.
void PlayerMover::OnTransitionStarted(const Ptr<ITransitionResult>& transition) {
  if (transition->AnimationData().Layer != 0) return;
  for (const Name& flag : {Name("allow-movement-blend"), Name("unlock-blend")})
    _animator->SetInteger(flag, 0);  // the flags were meant for the state that he leaves
  if (!_upperBodyAction) return;
  _charAnimator->SetHeld(false);
  _charAnimator->Interrupt(UpperLayer);
}

// While he stands, the whole body takes part in the action; once he walks, only the upper body does.
void PlayerMover::BlendUpperLayers() {
  const bool isBusy = _charAnimator->IsLocked(UpperLayer);
  const bool isShown = isBusy && _animator->Current(UpperLayer).ShortName != NoneState;
  const float weight =
      MoveTowards(_animator->LayerWeight(UpperLayer), isShown, float(Time::Delta()) / _upperLayerBlendTime);
  const float speed = Length(Vec2{_animator->Float("x"), _animator->Float("y")});
  const float standing = _charAnimator->Is("movement") ? 1 - Clamp01(speed / _fullBodyActionMaxSpeed) : 0;
  _animator->SetLayerWeight(UpperLayer, weight);
  _animator->SetLayerWeight(UpperFullBodyLayer, weight * standing);
  if (weight <= 0 && !isBusy) _charAnimator->Play({.Animation = NoneState, .CrossFade = 0}, UpperLayer);
}
