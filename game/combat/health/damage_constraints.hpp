// Components that limit what a hit can do to a Health: while its guardians live, or to a share of it.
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
  std::vector<Ref<Health>> _healths;  // who has died once guards no more
};

// It takes at least so many hits.
class PercentageMaxDamageConstraint : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Ref<Health> _health;
  float _minHitsToDestroy = 1;
};

// Of many shots in a short while only the first few different ones do harm. What opens such a while isn't counted.
class MaxArrowsDamageConstraint : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Judge(DamageValidationEventArgs& hit);
  bool LetsPass(Ref<Projectile> shot);

  Ref<Health> _health;
  int _maxArrowsAllowed = 3;  // one more gets through: who comes when they are as many is still taken in
  float _timeThresholdSeconds = 1;
  LocString _blockedLabel{"Master", "Blocked"};

  std::vector<Ref<Projectile>> _projectilesDamage;
  double _lastProjectileDamageAt = 0;
};
