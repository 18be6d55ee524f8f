// Makes the hero exhausted when his stamina runs out, until a good part of it is back.
#pragma once
#include "engine/math/color.hpp"
#include "engine/math/curve.hpp"
#include "game/combat/health/health_base.hpp"

class AudioEffect;
class CustomAudioSource3D;
class ITransitionResult;
class Player;
class Stamina;

// An exhausted hero still acts, but slowly and weakly. Code that plays an action calls `IsExhaustedFor(price)`. If
// that is true, it calls `Exhaust` instead of paying, and passes the action's transition to one of the `Play…` calls.
class PlayerExhaustion : public Component {
 public:
  static constexpr Name ScalerKey = "exhausted";  // the key of every factor and switch that exhaustion sets
  static inline bool AlwaysExhausted = false;     // for developers

  Event<PlayerExhaustion&> IsExhaustedChanged, IsOnLastUseChanged, ExhaustionStarted;
  Hooks<bool(PlayerExhaustion&)> Vetoes;  // if one returns true, he doesn't become exhausted

  bool IsExhausted() const { return _isExhausted; }
  bool IsFeelingExhausted() const { return _isExhausted && !_isLastHitPlaying; }  // not yet during the last full blow
  bool IsOnLastUse() const { return _isOnLastUse; }                               // his next blow is the last full one
  ::Stamina& Stamina() const;
  float RecoveryValue() const;  // the stamina at which exhaustion ends

  bool IsExhaustedFor(int staminaPrice);
  bool CanAfford(int staminaPrice) const;
  bool IsLastUseFor(int staminaPrice) const;  // the action costs more than is left, but still has its full effect
  bool IsRefusedAtEmpty();

  void Exhaust();  // empties the pool; if he is exhausted already, it only delays his recovery
  void DelayRecovery();

  // These slow the action whose animation state has just been entered, until that state is left or another action
  // begins.
  void PlayAttack(ITransitionResult& result) { PlayEffort(result, false); }
  void PlayKick(ITransitionResult& result) { PlayEffort(result, true); }
  void PlayDodge(ITransitionResult& result);
  void PlayStepBack(ITransitionResult& result);
  void PlayLastHit(ITransitionResult& result);  // delays the effects of exhaustion until the blow is over

  // For the mover and the attacker.
  float LimitMovementSpeed(float speed) const;
  float MovementBlendScale() const { return IsFeelingExhausted() ? _movementBlendScale : 1; }
  float RollInvulnerabilityDuration() const { return _rollInvulnerabilityDuration; }
  float KickDashScale() const { return HasSisyphus() ? 1 : _kickDashScale; }
  bool CanBlockInterruptAttack() const { return !_isAttacking || _blockInterruptsAttack; }
  bool HasSisyphus() const;

  // For PlayerExhaustionPose.
  bool IsSwaying() const { return _isSwaying; }
  float LeanTarget() const { return _leanTarget; }  // degrees forwards
  float Breath() const { return _breath; }          // -1 to 1
  bool HoldsWithBothHands() const;

  // For the HUD.
  float ScreenWeight() const { return _exhaustionWeight; }  // fades between 0 and 1
  float ScreenEdgeAlpha() const { return Clamp01(_screenEdgeAlpha + _breath * _screenEdgeBreathPulse); }
  Color ScreenEdgeColor{0.05f, 0.05f, 0.05f, 1}, BarColor{0.5f, 0.5f, 0.5f, 1}, RecoveryMarkColor{1, 1, 1, 1};
  Color LastUseBlinkColor{1, 0.55f, 0.1f, 1}, ExhaustedFlashColor{1, 1, 1, 1};
  float LastUseBlinkPeriod = 0.5f, ExhaustedShakeDuration = 0.35f, ExhaustedShakeStrength = 8;

  void OnCreated() override;
  void OnLateFrame() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  // Whether he is exhausted.
  void UpdateState();
  void OnStaminaSpent(const DamageTakenEventArgs& spent);
  void StartExhaustion();
  void SetExhausted(bool exhausted);
  void ApplyMovementPenalties();
  void ShowHintOnce() const;

  // How it sounds.
  void ApplySound();
  Task<> PlayBreath();
  void StopBreath();

  // How it changes his actions (player_exhaustion_actions.cpp).
  void PlayEffort(ITransitionResult& result, bool isKick);
  int BeginAction();
  void EndAction(int id);
  Task<> EndActionAfter(Task<bool> exit, int id);
  Task<> EndLastHitAfter(Task<bool> exit);
  void OnUpperBodyActionStarted();
  void ClearEffects();
  void SetSpeed(float speed, float blendDuration);
  void PlayLean(const Curve& curve);
  void PlayEffortSound() const;

  Ref<Player> _player;
  float _recoveryPercent = 0.4f;
  bool _maxInertia = true, _disableSprint = true, _blockInterruptsAttack = false, _showHintOnce = true;
  float _windupSpeed = 0.55f, _swingSpeed = 0.9f, _recoverySpeed = 0.6f, _speedBlendDuration = 0.1f;
  float _attackRootMotionScale = 0.6f, _damageScale = 0.7f;
  float _dodgeSpeed = 1, _getUpSpeed = 0.5f, _stepBackDistanceScale = 0.33f, _rollInvulnerabilityDuration = 0.3f;
  float _kickDashScale = 0.5f, _kickRecoverySpeed = 1.2f, _upperBodyActionSpeed = 0.6f;
  float _movementBlendScale = 2, _maxMovementSpeed = 0.9f;
  Curve _windupLean{{{0, 0}, {0.25f, -12}}}, _swingLean{{{0, 5}, {0.15f, 22}}},
      _hitLean{{{0, 25}, {0.15f, 28}, {0.9f, 0}}};
  float _screenEdgeAlpha = 0.55f, _screenEdgeBreathPulse = 0.2f, _poseFadeDuration = 0.5f, _breathRate = 0.7f;
  int _vibrationMilliseconds = 80;
  AssetRef<AudioEffect> _effortSfx, _breathSfx;
  float _breathVolume = 0.5f, _soundFadeInDuration = 0.5f, _soundFadeOutDuration = 1;

  bool _isExhausted = false, _isOnLastUse = false;
  float _exhaustionWeight = 0, _breathPhase = 0, _breath = 0;
  bool _isSoundOn = false;
  int _breathVersion = 0;
  Ref<CustomAudioSource3D> _breathSource;
  int _actionId = 0, _upperBodyActionId = -1;
  bool _isAttacking = false, _isLastHitPlaying = false, _isSwaying = false;
  float _leanTarget = 0;
  Tween _speedTween, _leanTween;
};
