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
  static bool IsDue(double& lastAt, float rate);  // and then it begins to count anew
  void Spark(ParticleSystem& sparks, const CastHit& hit) const;

  Ref<LineRenderer> _line;
  float _offset = 0.5f;  // from here on it can hit something
  std::vector<DamagePair> _damage{{DamageType::Fire, 5}};
  float _damageRate = 0.2f, _vfxRate = 0.1f;  // seconds between two
  Ref<ParticleSystem> _hitEnvVfx, _hitHpVfx;
  Ref<MeleeAttacker> _splash;
  Ptr<AudioEffect> _loopLaserSfx, _hitSfx;

  double _lastHitHpAt = 0, _lastHitAt = 0, _lastVfxAt = 0;
  SoundManager::Playing _loopSfx;
};
