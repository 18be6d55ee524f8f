/*
 * Plays the crouch, charge and landing of a leap and passes the key moments on to the body's
 * IWaterLeapStriker. The weapon in the right hand, looked up at each step, chooses between the
 * mace and spear animations. Two flags let the take-off and the strike happen once each, so one
 * object serves one leap.
 */
#include "game/enemies/humanoids/fishmen/fishman_water_leap.hpp"

#include "game/animation/character_animator.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/root_motion.hpp"
#include "game/enemies/humanoids/fishmen/water_leap_striker.hpp"
#include "game/enemies/humanoids/spear_in_hand.hpp"
#include "game/items/equipment/equipment_data.hpp"

namespace {
constexpr float JumpSeconds = 0.6f;  // from the rim to the ground
}

FishmanWaterLeap::FishmanWaterLeap(SceneObject& body)
    : _character(body.Find<CharacterBase>()),
      _equipment(body.Find<NpcEquipment>()),
      _striker(body.Find<IWaterLeapStriker>()),
      _rootMotion(body.FindBelow<RootMotion>(true)) {
  const Ref<CharacterAnimator> animator = body.FindBelow<CharacterAnimator>();
  // Leaving _animator null makes CanPlay false, which turns the later calls into no-ops; such a
  // body isn't held either.
  if (!animator || !animator->Animator().HasState(0, ReadyState)) return;
  _animator = animator;
  Hold(true);
}

FishmanWaterLeap::~FishmanWaterLeap() { Hold(false); }

// The holds are set under Key, so releasing them leaves those that others have set under their own
// keys.
void FishmanWaterLeap::Hold(bool isHeld) {
  if (_character) _character->HitReactionImmunity.Set(Key, isHeld);
  if (!_rootMotion) return;
  _rootMotion->MovementDeactivator.Set(Key, isHeld);
  _rootMotion->RotationDeactivator.Set(Key, isHeld);
}

// A body without CharacterBase has no health to ask about and counts as alive.
bool FishmanWaterLeap::CanPlay() const { return _animator && (!_character || _character->Health()->IsAlive()); }

bool FishmanWaterLeap::HoldsSpear() const { return _equipment && IsSpearIn(_equipment->RightArm()); }

Ptr<ITransitionResult> FishmanWaterLeap::Play(Name withMace, Name withSpear, float crossFade) {
  const Name state = HoldsSpear() ? withSpear : withMace;
  return _animator->Play({.Animation = state, .LockLayer = true, .CrossFade = crossFade, .IgnoreLocked = true});
}

void FishmanWaterLeap::Crouch() {
  if (CanPlay()) _animator->Play({.Animation = ReadyState, .CrossFade = 0.25f, .IgnoreLocked = true});
}

void FishmanWaterLeap::Rising(float secondsLeft) {
  // With a mace he takes off at 0.3 seconds before the end of the rise, with a spear at its end.
  if (secondsLeft <= (HoldsSpear() ? SpearPushOff : MacePushOff)) TakeOff(secondsLeft);
}

void FishmanWaterLeap::TakeOff(float secondsToJump) {
  // CanPlay is tested first, so a call that can't play doesn't use up the one take-off.
  if (!CanPlay() || std::exchange(_tookOff, true)) return;
  const Ptr<ITransitionResult> charge = Play("WaterLeap-Mace-Charge", "WaterLeap-Spear-Charge", 0.1f);
  if (!_striker) return;
  charge->SubscribeForEvent("attack", this, [this] { _striker->LeapSwing(); });
  // The time in the air is the rest of the rise plus the jump: 0.3 left gives 0.9 seconds.
  _striker->LeapTakeOff(secondsToJump + JumpSeconds);
}

Task<bool> FishmanWaterLeap::Land() {
  if (!CanPlay()) return ITransitionResult::Never();
  const Ptr<ITransitionResult> landing = Play("WaterLeap-Mace-Land", "WaterLeap-Spear-Land", 0.05f);
  // Both spellings of the event are accepted; should a clip raise both, _struck lets only the
  // first one strike.
  for (Name event : {Name("hit"), Name("Hit")}) landing->SubscribeForEvent(event, this, &FishmanWaterLeap::Strike);
  return landing->ExitSuccess();
}

void FishmanWaterLeap::Strike() {
  if (_striker && CanPlay() && !std::exchange(_struck, true)) _striker->LeapStrike();
}
