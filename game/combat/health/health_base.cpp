/*
 * Holds a clamped number of points and tells others about its changes. Damage runs through the
 * validation handlers, which may alter it, then through SetValue and Announce; healing has its own
 * validation and ends in SetValue too. SetValue is where invulnerability, immortality and the
 * locked part of the maximum take effect. Death is raised by Announce alone, so a value that sinks
 * to 0 by other ways, such as a negative heal, raises none.
 */
#include "game/combat/health/health_base.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(HealthBase);

namespace {
int SaturatedSum(int64_t a, int64_t b) { return ToWhole(double(a + b)); }  // the largest possible hit must not overflow
}  // namespace

const Tags& HealthBase::DamageTakenEventArgs::CustomData() const {
  // Static, because the function returns a reference that must outlive the call.
  static const Tags none;
  return ValidationArgs ? ValidationArgs->CustomData : none;
}

void HealthBase::Describe(Fields& f) {
  f("value", _value);
  f("isInvulnerable", _isInvulnerable);
  f("isImmortal", _isImmortal);
}

void HealthBase::OnCreated() {
  // The value from the data is both the starting value and the maximum.
  SetMaxValue(_value);
  MaxValueScaler.ValuesChanged.Add(this, [this](ExtraValuesCollection&) { OnMaxValueScaled(); });
  LockedMaxValueAdd.ValuesChanged.Add(this,
                                      [this](ExtraValuesCollection&) { LockedMaxValueChanged.RaiseLogged(*this); });
}

int HealthBase::MaxValue() const { return RoundToInt(float(_maxValue) * MaxValueScaler.Multiplier()); }

int HealthBase::LockedMaxValue() const {
  // At least one point stays usable: with a maximum of 100, a lock of 150 becomes 99. The inner
  // max keeps the range valid when the maximum is 0.
  return std::clamp(RoundToInt(LockedMaxValueAdd.Adder()), 0, std::max(MaxValue() - 1, 0));
}

float HealthBase::NormalizedValue() const {
  const int max = MaxValue();
  return max > 0 ? float(_value) / float(max) : 0;
}

void HealthBase::SetMaxValue(int unscaled) {
  if (unscaled == _maxValue) return;
  const int before = std::exchange(_maxValue, unscaled);
  MaxValueChanged.RaiseLogged({this, float(before), float(unscaled)});
  // A lower maximum cuts the value, but a higher one doesn't fill it.
  if (MaxValue() < _value) SetValue(MaxValue());
}

void HealthBase::OnMaxValueScaled() {
  MaxValueChanged.RaiseLogged({this, float(_maxValue), float(MaxValue())});
  SetValue(std::clamp(_value, 0, std::max(MaxValue(), 0)));
}

void HealthBase::SetValue(int value) {
  // Invulnerability blocks only losses; healing still gets through.
  if (value == _value || (value < _value && _isInvulnerable)) return;
  const int least = _isImmortal ? 1 : 0;
  // With a maximum of 100 and 20 locked, the value stops at 80. A loss below zero ends at 0, or at
  // 1 if immortal.
  const int before = std::exchange(_value, value < least ? least : std::min(value, MaxValue() - LockedMaxValue()));
  // Once revived, it can die again.
  if (_value > 0) _deathRaised = false;
  ValueChanged.RaiseLogged({this, float(before), float(_value)});
}

Ptr<DamageValidationEventArgs> HealthBase::TakeDamage(int damage, DamageSource damager, Tags customData) {
  auto args = BeginTakeDamage(damage, damager);
  if (!args) return nullptr;
  args->CustomData = std::move(customData);
  return FinishTakeDamage(std::move(args), damager);
}

// Together with FinishTakeDamage this is TakeDamage in two steps, so that the hit can be filled in
// between. Returns null if the dead can't be hit, and then there is nothing to finish.
Ptr<DamageValidationEventArgs> HealthBase::BeginTakeDamage(int damage, DamageSource damager) {
  if (!IsAlive() && !CanDeadReceiveDamage) return nullptr;
  auto args = Make<DamageValidationEventArgs>();
  args->Sender = this;
  args->Damager = damager.Damager;
  args->Owner = damager.Owner;
  args->OriginalDamage = args->ModifiedDamage = damage;
  return args;
}

Ptr<DamageValidationEventArgs> HealthBase::FinishTakeDamage(Ptr<DamageValidationEventArgs> args, DamageSource damager) {
  // Read before the handlers and SetValue can change it, as Announce needs the state before the
  // hit.
  const bool wasAlive = IsAlive();
  DamageValidation.Run(*args);
  SetValue(SaturatedSum(_value, -int64_t(args->ModifiedDamage)));
  Announce({this, float(args->ModifiedDamage), damager.Damager, damager.Owner, args}, wasAlive);
  return args;
}

// Skips DamageValidation, so shields and limits don't help. SetValue still applies: the
// invulnerable lose nothing, and the immortal keep 1.
void HealthBase::Kill(Tags customData) {
  if (!IsAlive()) return;
  SetValue(0);
  auto args = Make<DamageValidationEventArgs>();
  args->Sender = this;
  args->CustomData = std::move(customData);
  args->OriginalDamage = args->ModifiedDamage = _value;
  Announce({this, float(_value), nullptr, nullptr, args}, true);
}

void HealthBase::Announce(const DamageTakenEventArgs& hit, bool wasAlive) {
  DamageTaken.RaiseLogged(hit);
  // Checked after DamageTaken, whose handlers may heal or kill. A heal there averts the Death, and
  // the flag prevents a second one if a handler has already caused it.
  if (wasAlive && !IsAlive() && !std::exchange(_deathRaised, true)) Death.RaiseGuarded(hit);
}

void HealthBase::Heal(int addValue) {
  HealValidationEventArgs args{.OriginalHeal = addValue, .ModifiedHeal = addValue};
  HealValidation.Run(args);
  SetValue(SaturatedSum(_value, args.ModifiedHeal));
}

void HealthBase::HealPercents(float percents01) { Heal(RoundToInt(Clamp01(percents01) * float(MaxValue()))); }

void HealthBase::Restore() {
  // Subclasses decide what restored means: EnergyShieldOverflow empties itself instead of filling
  // up.
  RestoreInternal();
  Restored.RaiseGuarded(*this);
}

void HealthBase::RestoreInternal() {
  // Cleared before the heal, so that it fills up to the plain maximum.
  MaxValueScaler.Clear();
  LockedMaxValueAdd.Clear();
  Heal(MaxValue());
}
