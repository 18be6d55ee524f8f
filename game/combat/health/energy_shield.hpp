// A second pool that takes the hits on a Health first, and its overflow, which takes them even before the shield.
#pragma once
#include "game/combat/health/regenerating_pool.hpp"

class Health;

// Magical damage costs the shield twice as much.
class EnergyShield : public RegeneratingPool {
 public:
  EnergyShield() : RegeneratingPool(0, 5) {}
  static inline Event<const DamageTakenEventArgs&> S_DamageTaken;

  void OnCreated() override;

 private:
  void Absorb(DamageValidationEventArgs& hit);
};

// Filled by healing beyond the hero's maximum once the shield is full. Drains all the time.
class EnergyShieldOverflow : public HealthBase {
 public:
  static inline Event<const DamageTakenEventArgs&> S_DamageTaken;

  float RegenPerSecond() const { return _regenPerSecond; }  // how fast it drains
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
