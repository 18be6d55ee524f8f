// The red edge of the screen: it flashes after heavy damage, and beats while the hero's life is low.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/tween/tween.hpp"
#include "game/combat/health/health_base.hpp"

class AudioEffect;
class CustomAudioSource3D;
class UiGroup;

// It has a canvas of its own, which stays when a window hides the HUD: windows don't pause the game.
class ScreenSpaceBlood : public Component {
 public:
  static constexpr float MinHp = 0.4f;                 // below this share of full health it beats
  static constexpr float AccumulatedHpPunch = 0.25f;   // losing this share makes it flash,
  static constexpr double AccumulateDamageDuring = 4;  // unless this many seconds lie between the hits

  void OnFrame() override;
  void OnDestroyed() override { Silence(); }
  void Describe(Fields& f) override;

 private:
  void Follow(HealthBase& health);
  void OnDamageTaken(const DamageTakenEventArgs& hit);
  void OnRestored();
  void Flash();
  void SetBloodAlpha(float beat);
  void StartPulsation();
  void StopPulsation();
  Task<> SoundForAWhile(AssetRef<AudioEffect> sound);
  void Silence();

  Ref<UiGroup> _cg;
  AssetRef<AudioEffect> _painSfxRef, _breathSfxRef, _heartSfxRef;

  Ref<HealthBase> _health;
  Tween _punch, _pulsation;
  float _minAlpha = 0, _accumulatedDamage = 0;
  double _lastDamageAt = 0;
  bool _isPulsating = false;
  CancelSource _sounding;
  std::vector<Ref<CustomAudioSource3D>> _loops;
};
