// A second pool beside a Health that takes its hits first, and the reserve in front of that.
#pragma once
#include "game/combat/health/regenerating_pool.hpp"

class Health;

// Magic wears it down twice as fast.
class EnergyShield : public RegeneratingPool {
 public:
  EnergyShield() : RegeneratingPool(0, 5) {}
  static inline Event<const DamageTakenEventArgs&> S_DamageTaken;

  void OnCreated() override;

 private:
  void Absorb(DamageValidationEventArgs& hit);
};

// Filled by healing that exceeds the hero's maximum once the shield is full; drains all the time.
class EnergyShieldOverflow : public HealthBase {
 public:
  static inline Event<const DamageTakenEventArgs&> S_DamageTaken;

  float RegenPerSecond() const { return _regenPerSecond; }  // the drain
  void SetRegenPerSecond(float points) { _regenPerSecond = points; }
  float ExtraHealPercentage() const { return _extraHealPercentage; }  // the share of the excess that is taken, 0 to 1
  void SetExtraHealPercentage(float share) { _extraHealPercentage = share; }

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void RestoreInternal() override { Heal(-MaxValue()); }
  void Absorb(DamageValidationEventArgs& hit);
  void TakeExcess(HealValidationEventArgs& heal);

  Ref<Health> _health;
  Ref<EnergyShield> _shield;
  float _regenPerSecond = 0.1f, _extraHealPercentage = 0;
  double _regenerate = 0;
};
