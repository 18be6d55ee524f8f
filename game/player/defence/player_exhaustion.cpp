/*
 * Decides when the hero is exhausted and applies the lasting consequences. Spending the last
 * stamina or a call to Exhaust starts the state, unless a veto forbids it; changes of the stamina
 * end it once the recovery value is reached. Both ways lead through SetExhausted, which updates
 * the movement penalties and the sound before it tells listeners. The late frame update handles
 * what changes gradually: the warning for the last full blow, the fading weight and the breathing
 * rhythm.
 */
#include "game/player/defence/player_exhaustion.hpp"

#include "engine/core/start_up.hpp"
#include "engine/sound/sound_source.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/rings/passive_rings.hpp"
#include "game/platform/device/vibration_provider.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/stamina_consumption_tags.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"

REGISTER_TYPE(PlayerExhaustion);
START_UP(ResetStatics, [] { PlayerExhaustion::AlwaysExhausted = false; });

namespace {
Tween FadeVolume(CustomAudioSource3D& sound, float from, float to, float seconds) {
  // A fade that is still running would write to the same volume, so it is ended first. The lambda
  // keeps a reference, so the sound has to outlive the tween.
  Tweens::KillAll(&sound);
  sound.Source().Volume = from;
  return Tweens::Value(&sound, from, to, seconds, [&sound](float volume) { sound.Source().Volume = volume; });
}
}  // namespace

void PlayerExhaustion::OnCreated() {
  auto update = [this](const auto&) { UpdateState(); };
  Stamina().ValueChanged.Add(this, update);
  Stamina().MaxValueChanged.Add(this, update);
  Stamina().LockedMaxValueChanged.Add(this, update);
  Stamina().DamageTaken.Add(this, &PlayerExhaustion::OnStaminaSpent);

  _player->Mover().UpperBodyActionStarted.Add(this, &PlayerExhaustion::OnUpperBodyActionStarted);
  // The id is read when the event fires, not when the handler is added, so it is that of the
  // action begun last.
  _player->Mover().UpperBodyActionEnded.Add(this, [this] { EndAction(_upperBodyActionId); });

  auto applySound = [this](const auto&) { ApplySound(); };
  _player->Health()->Death.Add(this, applySound);
  _player->Health()->Restored.Add(this, applySound);
  // The flag starts as false, so this first call changes something only under AlwaysExhausted.
  UpdateState();
}

void PlayerExhaustion::OnLateFrame() {
  const float seconds = float(Time::Delta());
  // While time stands still, the fade and the breath stand still as well.
  if (seconds <= 0) return;

  // Checked in each frame rather than on stamina events, because the result also depends on the
  // price of the attack.
  const bool isOnLastUse = IsLastUseFor(_player->Attacker().WeaponStaminaPrice());
  if (std::exchange(_isOnLastUse, isOnLastUse) != isOnLastUse) IsOnLastUseChanged.RaiseLogged(*this);

  // The step is the share of the full fade that this frame covers: 0.1 s of 0.5 s moves the weight
  // by 0.2. The lower bound avoids a division by zero.
  const float fade = seconds / std::max(_poseFadeDuration, 0.001f);
  _exhaustionWeight = MoveTowards(_exhaustionWeight, IsFeelingExhausted() ? 1 : 0, fade);
  // The phase is kept within one cycle, so the sine stays precise however long the game runs. At
  // the default rate of 0.7, a breath takes about 1.4 s.
  _breathPhase = Repeat(_breathPhase + seconds * _breathRate, 1);
  _breath = std::sin(2 * Pi * _breathPhase);
}

void PlayerExhaustion::OnDestroyed() {
  // The manager may already be gone when the hero is destroyed. The snapshot is dropped without a
  // fade.
  if (SoundManager::Instance) SoundManager::Instance->RemoveSnapshot(this, 0);
  StopBreath();
}

Stamina& PlayerExhaustion::Stamina() const { return _player->Stamina(); }

float PlayerExhaustion::RecoveryValue() const {
  // Locked stamina can't come back, so it is left out: with a maximum of 100, 20 of it locked, and
  // the default 0.4, exhaustion ends at 32.
  return _recoveryPercent * float(Stamina().MaxValue() - Stamina().LockedMaxValue());
}

bool PlayerExhaustion::IsExhaustedFor(int staminaPrice) {
  if (_isExhausted) return true;
  const int value = Stamina().Value();
  if (value >= staminaPrice) return false;
  // With 10 left of 100, a price of 30 is still accepted as a last use. If the maximum were 20,
  // even a full pool couldn't pay, so he counts as exhausted. At zero, the vetoes decide.
  return value > 0 ? Stamina().MaxValue() < staminaPrice : !Vetoes.Any(*this);
}

bool PlayerExhaustion::CanAfford(int staminaPrice) const {
  return Stamina().Value() >= staminaPrice || (Stamina().Value() >= 1 && Stamina().MaxValue() >= staminaPrice);
}

bool PlayerExhaustion::IsLastUseFor(int staminaPrice) const {
  return !_isExhausted && Stamina().Value() < staminaPrice && CanAfford(staminaPrice);
}

// With an empty pool and a veto, IsExhaustedFor returns false for a hero who isn't exhausted; this
// tells that case from an action he can pay for.
bool PlayerExhaustion::IsRefusedAtEmpty() { return Stamina().Value() < 1 && Vetoes.Any(*this); }

void PlayerExhaustion::Exhaust() {
  // Comes before the early return, so that acting while exhausted keeps postponing the recovery.
  DelayRecovery();
  if (_isExhausted) return;
  Stamina().SetValue(0);
  // A veto can still prevent the state, but the pool has been emptied by then.
  StartExhaustion();
}

void PlayerExhaustion::DelayRecovery() { Stamina().DelayRegeneration(); }

float PlayerExhaustion::LimitMovementSpeed(float speed) const {
  if (_exhaustionWeight <= 0 || HasSisyphus()) return speed;
  // The minimum keeps a slower walk from being sped up. At half weight, a speed of 3 becomes 1.95
  // with the default limit of 0.9.
  return Lerp(speed, std::min(speed, _maxMovementSpeed), _exhaustionWeight);
}

bool PlayerExhaustion::HasSisyphus() const { return _player->UniqueMechanics().Has<UM_Sisyphus>(); }

bool PlayerExhaustion::HoldsWithBothHands() const {
  const PlayerEquipment& equipment = _player->Equipment();
  const PlayerHands hands = equipment.ActiveHands();
  return hands.IsBow() || equipment.IsHeldTwoHanded(hands.Right) || equipment.IsHeldTwoHanded(hands.Left);
}

void PlayerExhaustion::UpdateState() {
  if (AlwaysExhausted)
    SetExhausted(true);
  else if (RecoveryValue() <= float(Stamina().Value()))
    SetExhausted(false);
}

void PlayerExhaustion::OnStaminaSpent(const DamageTakenEventArgs& spent) {
  const Tags& tags = spent.CustomData();
  // Sprinting and climbing may drain the pool to zero without exhausting him.
  if (Stamina().Value() <= 0 && !tags.Has<SprintStaminaConsumptionTag>() && !tags.Has<ClimbStaminaConsumptionTag>())
    StartExhaustion();
}

void PlayerExhaustion::StartExhaustion() {
  if (_isExhausted || Vetoes.Any(*this)) return;
  // IsExhaustedChanged is thus raised before ExhaustionStarted. The developer switch calls
  // SetExhausted directly, so it brings no vibration, hint or start event.
  SetExhausted(true);
  if (Facade::VibrationProvider) Facade::VibrationProvider->Vibrate(_vibrationMilliseconds);
  ShowHintOnce();
  ExhaustionStarted.RaiseLogged(*this);
}

void PlayerExhaustion::SetExhausted(bool exhausted) {
  // Repeated calls with the same value end here, which matters because UpdateState runs on every
  // change of the stamina.
  if (std::exchange(_isExhausted, exhausted) == exhausted) return;
  ApplyMovementPenalties();
  ApplySound();
  IsExhaustedChanged.RaiseLogged(*this);
}

void PlayerExhaustion::ApplyMovementPenalties() {
  PlayerMover& mover = _player->Mover();
  // Depends on the felt state, so the penalties wait while the last full blow is playing. The key
  // belongs to exhaustion and is released under the same name.
  if (IsFeelingExhausted() && _maxInertia)
    mover.HeavyInertiaActivator.Activate(ScalerKey);
  else
    mover.HeavyInertiaActivator.TryDeactivate(ScalerKey);

  if (IsFeelingExhausted() && _disableSprint) {
    // A running sprint is stopped only when the block is first set, not when the penalties are
    // applied again.
    if (!mover.SprintDisabler.Contains(ScalerKey)) mover.StopSprint();
    mover.SprintDisabler.Activate(ScalerKey);
  } else {
    mover.SprintDisabler.TryDeactivate(ScalerKey);
  }
}

void PlayerExhaustion::ShowHintOnce() const {
  auto& wasShown = Facade::Storage->SharedStorage->Progress.ExhaustionHintShown;
  // Without a popup service the flag stays unset, so the hint can still appear at a later
  // exhaustion.
  if (!_showHintOnce || !Facade::Popup || wasShown) return;
  wasShown = true;
  Facade::Popup->ShowWarning(LocString("Master", "exhausted-hint"));
}

void PlayerExhaustion::ApplySound() {
  const Ref<SoundManager> sound = SoundManager::Instance;
  const bool isOn = sound && IsFeelingExhausted() && _player->Health()->IsAlive() && Facade::Player == _player;
  // Lets only real changes through, so pushing and removing the snapshot stay paired although
  // several events lead here.
  if (std::exchange(_isSoundOn, isOn) == isOn) return;
  if (isOn) {
    sound->PushSnapshot(this, sound->ExhaustedSnapshot, _soundFadeInDuration);
    PlayBreath().Detach();
  } else {
    if (sound) sound->RemoveSnapshot(this, _soundFadeOutDuration);
    StopBreath();
  }
}

Task<> PlayerExhaustion::PlayBreath() {
  // Suppose loading starts as version 1, StopBreath makes it 2 and a new start makes it 3: the
  // first load then finds 1 and discards its sound, so two breaths never overlap.
  const int version = ++_breathVersion;
  const Ref<CustomAudioSource3D> source = co_await SoundManager::PlaySfx2D(_breathSfx, true, _breathVolume);
  if (!source) co_return;
  if (version != _breathVersion) {  // StopBreath was called while it was loading
    source->Dispose();
    co_return;
  }
  _breathSource = source;
  // The target volume is read as an argument before FadeVolume sets the source to zero.
  FadeVolume(*source, 0, source->Source().Volume, _soundFadeInDuration);
}

void PlayerExhaustion::StopBreath() {
  // Raised even if there is no source yet, as that is how a load in progress learns that it is no
  // longer wanted.
  ++_breathVersion;
  if (const Ref<CustomAudioSource3D> source = std::exchange(_breathSource, nullptr))
    FadeVolume(*source, source->Source().Volume, 0, _soundFadeOutDuration)
        .OnDone(source.Get(), &CustomAudioSource3D::Dispose);
}

// Lists settings; running state such as _isExhausted or _breathVersion is left out and begins with
// its initial value.
void PlayerExhaustion::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("recoveryPercent", _recoveryPercent);
  f("showHintOnce", _showHintOnce);
  f("maxInertia", _maxInertia);
  f("disableSprint", _disableSprint);
  f("movementBlendScale", _movementBlendScale);
  f("maxMovementSpeed", _maxMovementSpeed);

  f("windupSpeed", _windupSpeed);
  f("swingSpeed", _swingSpeed);
  f("recoverySpeed", _recoverySpeed);
  f("speedBlendDuration", _speedBlendDuration);
  f("attackRootMotionScale", _attackRootMotionScale);
  f("damageScale", _damageScale);
  f("blockInterruptsAttack", _blockInterruptsAttack);
  f("windupLean", _windupLean);
  f("swingLean", _swingLean);
  f("hitLean", _hitLean);
  f("dodgeSpeed", _dodgeSpeed);
  f("getUpSpeed", _getUpSpeed);
  f("stepBackDistanceScale", _stepBackDistanceScale);
  f("rollInvulnerabilityDuration", _rollInvulnerabilityDuration);
  f("upperBodyActionSpeed", _upperBodyActionSpeed);
  f("kickDashScale", _kickDashScale);
  f("kickRecoverySpeed", _kickRecoverySpeed);

  f("screenEdgeColor", ScreenEdgeColor);
  f("screenEdgeAlpha", _screenEdgeAlpha);
  f("screenEdgeBreathPulse", _screenEdgeBreathPulse);
  f("poseFadeDuration", _poseFadeDuration);
  f("breathRate", _breathRate);
  f("barColor", BarColor);
  f("recoveryMarkColor", RecoveryMarkColor);
  f("lastUseBlinkColor", LastUseBlinkColor);
  f("lastUseBlinkPeriod", LastUseBlinkPeriod);
  f("exhaustedFlashColor", ExhaustedFlashColor);
  f("exhaustedShakeDuration", ExhaustedShakeDuration);
  f("exhaustedShakeStrength", ExhaustedShakeStrength);
  f("vibrationMilliseconds", _vibrationMilliseconds);

  f("effortSfx", _effortSfx);
  f("breathSfx", _breathSfx);
  f("breathVolume", _breathVolume);
  f("soundFadeInDuration", _soundFadeInDuration);
  f("soundFadeOutDuration", _soundFadeOutDuration);
}
