// A beam along its object's forward axis that burns the first thing in its way, and what is close to that.
#pragma once
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/damage_pair.hpp"

class Health;
class LineRenderer;
class MeleeAttacker;

class LaserWeapon : public Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  // Whether more than `rate` seconds have passed since `lastAt`. If so, sets `lastAt` to the present time.
  static bool IsDue(double& lastAt, float rate);
  void Spark(ParticleSystem& sparks, const CastHit& hit) const;

  Ref<LineRenderer> _line;
  float _offset = 0.5f;  // the beam can hit things from this distance on
  std::vector<DamagePair> _damage{{DamageType::Fire, 5}};
  float _damageRate = 0.2f, _vfxRate = 0.1f;  // seconds between two hits, and between two sparks
  Ref<ParticleSystem> _hitEnvVfx, _hitHpVfx;
  Ref<MeleeAttacker> _splash;
  Ptr<AudioEffect> _loopLaserSfx, _hitSfx;

  double _lastHitHpAt = 0, _lastHitAt = 0, _lastVfxAt = 0;
  SoundManager::Playing _loopSfx;
};
