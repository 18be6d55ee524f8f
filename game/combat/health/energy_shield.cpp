/*
 * Puts two pools in front of a Health by chaining validation handlers. A hit on the Health reaches
 * the shield's Absorb, which damages the shield; that damage is validated in turn and reaches the
 * overflow's Absorb before the shield loses anything. Healing takes another path: TakeExcess
 * diverts part of what the Health can't hold, first to the shield, then to the overflow.
 */
#include "game/combat/health/energy_shield.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "game/combat/health/health.hpp"

REGISTER_TYPE(EnergyShield);
REGISTER_TYPE(EnergyShieldOverflow);
START_UP(ResetStatics, [] {
  EnergyShield::S_DamageTaken.Clear();
  EnergyShieldOverflow::S_DamageTaken.Clear();
});

namespace {
// Reduces the hit by the value of the pool, and deals `cost` damage to the pool on behalf of the same attacker.
void Soak(HealthBase& pool, DamageValidationEventArgs& hit, int cost) {
  // Must come before TakeDamage, which changes the pool's value. With 30 in the pool, a hit of 50
  // goes on as 20, and a cost above 30 just empties the pool.
  hit.ModifiedDamage -= std::min(pool.Value(), hit.ModifiedDamage);
  if (pool.IsAlive() || pool.CanDeadReceiveDamage) pool.TakeDamage(cost, {hit.Damager, hit.Owner}, hit.CustomData);
}
}  // namespace

void EnergyShield::OnCreated() {
  RegeneratingPool::OnCreated();
  DamageTaken.Add([](const DamageTakenEventArgs& hit) { S_DamageTaken.Raise(hit); });
  if (auto health = Find<Health>())
    health->DamageValidation.Add(DamageValidationId::EnergyShield, this, &EnergyShield::Absorb);
}

void EnergyShield::Absorb(DamageValidationEventArgs& hit) {
  auto* type = hit.CustomData.Get<DamageType>();
  const bool isMagic = type && type->Is(DamageType::Magical);
  // The double cost never lets more damage through: with 80 in the shield, a magical hit of 50 is
  // fully absorbed, though its cost of 100 empties the shield.
  Soak(*this, hit, isMagic ? ToWhole(2.0 * hit.ModifiedDamage) : hit.ModifiedDamage);
}

void EnergyShieldOverflow::Describe(Fields& f) {
  HealthBase::Describe(f);
  f("health", _health, Fill::Self);
  f("shield", _shield, Fill::Self);
  f("regenPerSecond", _regenPerSecond);
  f("extraHealPercentage", _extraHealPercentage);
}

void EnergyShieldOverflow::OnCreated() {
  HealthBase::OnCreated();
  if (!_health) _health = Find<Health>();
  if (!_shield) _shield = Find<EnergyShield>();
  DamageTaken.Add([](const DamageTakenEventArgs& hit) { S_DamageTaken.Raise(hit); });
  _shield->DamageValidation.Add(DamageValidationId::EnergyShieldOverflow, this, &EnergyShieldOverflow::Absorb);
  _health->HealValidation.Add(HealValidationId::EnergyShieldOverflow, this, &EnergyShieldOverflow::TakeExcess);
}

void EnergyShieldOverflow::Absorb(DamageValidationEventArgs& hit) { Soak(*this, hit, hit.ModifiedDamage); }

void EnergyShieldOverflow::TakeExcess(HealValidationEventArgs& heal) {
  // At 90 of 100, a heal of 30 has an excess of 20. With a share of 0.5, 10 are taken; a shield
  // that lacks 4 gets 4, and the overflow 6. The sum is 64-bit so that a huge heal can't overflow.
  const int64_t excess = int64_t(_health->Value()) + heal.ModifiedHeal - _health->MaxValue();
  if (excess <= 0) return;
  const int taken = RoundToInt(_extraHealPercentage * float(excess));
  heal.ModifiedHeal -= taken;
  const int forShield = std::min(taken, _shield->MaxValue() - _shield->Value());
  _shield->Heal(forShield);
  Heal(taken - forShield);
}

void EnergyShieldOverflow::OnFrame() {
  // Collects fractions until a whole point is due: at 0.1 per second, one point every ten seconds.
  _regenerate += _regenPerSecond * Time::Delta();
  if (_regenerate < 1) return;
  const int whole = FloorToInt(_regenerate);
  _regenerate -= whole;
  // A negative heal drains without raising DamageTaken or Death.
  Heal(-whole);
}
