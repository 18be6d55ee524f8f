// How an exhausted hero strikes, kicks, dodges and drinks. Only the factors of the newest action apply.
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
constexpr Name UpperBodySpeed = "exhaustion-speed-scale";

bool BeginsSwing(Name event) { return event == "attack" || event == "attack-left" || event == "attack-right"; }
bool EndsSwing(Name event) {
  return event == "Hit" || event == "hit" || event == "hit-left" || event == "hit-right" || event == "Shoot";
}
}  // namespace

// BeginAction has to run before any factor is set, since it removes the factors of the previous
// action. With HasSisyphus() the damage factor and the sound still apply, but speed, root motion
// and lean are left alone.
void PlayerExhaustion::PlayEffort(ITransitionResult& result, bool isKick) {
  const int id = BeginAction();
  PlayEffortSound();
  _player->Stats().OutgoingDamageScaler.Set(ScalerKey, _damageScale);

  if (!HasSisyphus()) {
    _player->Mover().RootMotionScaler.Set(ScalerKey, _attackRootMotionScale);
    _isAttacking = _isSwaying = true;
    SetSpeed(_windupSpeed, 0);
    PlayLean(_windupLean);
    // The handler keeps the id it was made with, so a late event from a replaced animation can't
    // change the speed or lean of its successor. A strike goes from windup to swing on an attack
    // event, a kick on "dash", and both go to recovery on a hit event.
    result.SubscribeForEvent(this, [this, id, isKick](const AnimationEvent& event) {
      if (id != _actionId) return;
      if (EndsSwing(event.Text)) {
        SetSpeed(isKick ? _kickRecoverySpeed : _recoverySpeed, _speedBlendDuration);
        PlayLean(_hitLean);
      } else if (isKick ? event.Text == "dash" : BeginsSwing(event.Text)) {
        SetSpeed(_swingSpeed, _speedBlendDuration);
        PlayLean(_swingLean);
        PlayEffortSound();
      }
    });
  }
  // Needed with HasSisyphus() too, because the damage factor has to go when the animation exits.
  EndActionAfter(result.WaitForExit(), id).Detach();
}

void PlayerExhaustion::PlayDodge(ITransitionResult& result) {
  const int id = BeginAction();
  if (!HasSisyphus()) {
    SetSpeed(_dodgeSpeed, 0);
    result.SubscribeForEvent("roll-foot", this, [this, id] {
      if (id == _actionId) SetSpeed(_getUpSpeed, _speedBlendDuration);
    });
  }
  EndActionAfter(result.WaitForExit(), id).Detach();
}

void PlayerExhaustion::PlayStepBack(ITransitionResult& result) {
  PlayDodge(result);
  // Must follow PlayDodge, whose BeginAction would remove this factor. It is removed together with
  // the dodge's own effects.
  if (!HasSisyphus()) _player->Mover().RootMotionScaler.Set(ScalerKey, _stepBackDistanceScale);
}

void PlayerExhaustion::PlayLastHit(ITransitionResult& result) {
  _isLastHitPlaying = true;
  result.SubscribeForEvent(this, [this](const AnimationEvent& event) {
    if (BeginsSwing(event.Text)) PlayEffortSound();
  });
  EndLastHitAfter(result.WaitForExit()).Detach();
}

Task<> PlayerExhaustion::EndLastHitAfter(Task<bool> exit) {
  co_await exit;
  _isLastHitPlaying = false;
  ApplyMovementPenalties();
  ApplySound();
}

void PlayerExhaustion::OnUpperBodyActionStarted() {
  _upperBodyActionId = -1;
  if (!_isExhausted || HasSisyphus()) return;
  _upperBodyActionId = BeginAction();
  _isSwaying = true;
  _player->Animator()->Animator().SetFloat(UpperBodySpeed, _upperBodyActionSpeed);
}

int PlayerExhaustion::BeginAction() {
  ClearEffects();
  return ++_actionId;
}

// An exit may arrive after the next action has begun. If action 5 was replaced by 6, EndAction(5)
// finds _actionId at 6 and leaves the new factors in place.
void PlayerExhaustion::EndAction(int id) {
  if (id == _actionId) ClearEffects();
}

Task<> PlayerExhaustion::EndActionAfter(Task<bool> exit, int id) {
  co_await exit;
  EndAction(id);
}

void PlayerExhaustion::ClearEffects() {
  // The tweens are stopped first, or a running one could write its value again after the reset.
  _speedTween.Kill();
  _leanTween.Kill();
  _isAttacking = _isSwaying = false;
  _leanTarget = 0;
  _player->Animator()->SpeedScaler.Remove(ScalerKey);
  _player->Animator()->Animator().SetFloat(UpperBodySpeed, 1);
  _player->Mover().RootMotionScaler.Remove(ScalerKey);
  _player->Stats().OutgoingDamageScaler.Remove(ScalerKey);
}

void PlayerExhaustion::SetSpeed(float speed, float blendDuration) {
  _speedTween.Kill();
  ExtraValuesCollection& speeds = _player->Animator()->SpeedScaler;
  if (blendDuration > 0)
    _speedTween = speeds.CrossFade(ScalerKey, speed, blendDuration, 1);
  else
    speeds.Set(ScalerKey, speed);
}

void PlayerExhaustion::PlayLean(const Curve& curve) {
  _leanTween.Kill();
  auto lean = [this, &curve](float time) { _leanTarget = curve(time); };  // `curve` is a field of this object
  // The value runs linearly from 0 to the curve's end in just that time, so it equals the elapsed
  // time: a curve that ends at 0.8 is read at 0.4 halfway through.
  _leanTween = Tweens::Value(this, 0.f, curve.EndTime(), curve.EndTime(), lean).Ease(Ease::Linear);
}

void PlayerExhaustion::PlayEffortSound() const { SoundManager::PlaySfx2D(_effortSfx).Detach(); }
