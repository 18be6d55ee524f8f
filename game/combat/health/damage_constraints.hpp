// Components that limit the damage to a Health: to none while its guardians live, to a share of its maximum for each
// hit, or to a few arrows at a time.
#pragma once
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "game/combat/health/health.hpp"

class AsyncObjectSpawner;
class Projectile;

// No hit does harm while any guardian is alive, or is still to be spawned.
class OtherHealthShield : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Track(Ref<Health> guardian);
  bool IsGuarded() const;

  Ref<Health> _health;
  std::vector<Ref<AsyncObjectSpawner>> _otherSpawners;
  std::vector<Ref<Health>> _otherHealths;
  std::vector<Ref<Health>> _healths;  // the guardians that haven't died yet
};

// Each hit takes at most the maximum health divided by `minHitsToDestroy`, rounded.
class PercentageMaxDamageConstraint : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Ref<Health> _health;
  float _minHitsToDestroy = 1;
};

// The first shot begins a period of `timeThresholdSeconds`, during which only a few more shots do harm.
class MaxArrowsDamageConstraint : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Judge(DamageValidationEventArgs& hit);
  bool LetsPass(Ref<Projectile> shot);

  Ref<Health> _health;
  int _maxArrowsAllowed = 3;  // in fact, one more than this do harm after the first shot
  float _timeThresholdSeconds = 1;
  LocString _blockedLabel{"Master", "Blocked"};

  std::vector<Ref<Projectile>> _projectilesDamage;
  double _lastProjectileDamageAt = 0;
};
