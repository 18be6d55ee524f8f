// Components that limit what a hit can do to a Health: while its guardians live, or to a share of it.
#pragma once
#include <vector>

#include "game/combat/health/health.hpp"

class AsyncObjectSpawner;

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
