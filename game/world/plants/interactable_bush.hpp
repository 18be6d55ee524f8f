// A bush that rustles when somebody or something goes through it, and can hide the hero inside (PlayerHidingSpot).
#pragma once
#include "engine/math/pose.hpp"
#include "engine/tween/tweens.hpp"
#include "game/combat/damage/target_traits.hpp"
#include "game/combat/projectiles/projectile.hpp"

class ArenaCharacterTrigger;
class AudioEffect;
class CharacterBase;
class ParticleSystem;

class InteractableBush : public Component, public IShakenByWeapons, public IProjectileHitValidationSource {
 public:
  static constexpr double ShakeCooldownCharacter = 0.5, ShakeCooldownWeapon = 0.1;
  static constexpr float AngleMin = 15, AngleMax = 25;
  static constexpr float MoveThreshold = 0.1f;  // square metres
  static constexpr float RotationThreshold = 5;

  // Whether one of the bushes that the hero is in covers this position. Large bushes reach farther than `reach`.
  static bool HidesPlayerAt(Vec3 position, float reach);
  static float RustleVolumeOf(Ref<CharacterBase> character);

  void Shake(Vec3 direction, float volume = 1) override;
  bool ValidateHit(Projectile& projectile, const CastHit& hit) override;

  void OnCreated() override;
  void OnDisabled() override { HoldPlayer(false); }
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void OnCharacterAdded(CharacterBase& character);
  void OnCharacterRemoved(Ref<CharacterBase> character);
  void DoHitReaction(Ref<CharacterBase> character, bool entering);
  void HoldPlayer(bool holds);

  Ref<ArenaCharacterTrigger> _trigger;
  Ref<ParticleSystem> _vfx;
  Ptr<AudioEffect> _sfx;
  float _shakeScale = 1;

  struct Tracked {
    Ref<CharacterBase> Character;
    Pose LastSeen;
  };
  std::vector<Tracked> _trackedCharacters;
  double _lastShakeTime = 0;
  Tween _swing;
  Quat _upright;  // the bush's rotation at rest
  bool _holdsPlayer = false;
};
