/*
 * Changes the damage of each hit that carries a DamageType by the character's own resists and
 * factors. The lists from the data are copied once into two tables under InherentKey, where other
 * code can add factors under other keys. ResistedDamage, called from the health's validation
 * chain, applies all resists that cover the type and then all scales, and rounds after each one.
 */
#include "game/combat/character/base_armour.hpp"

#include "engine/data/types.hpp"
#include "game/combat/character/character_base.hpp"

REGISTER_TYPE(BaseArmour);

namespace {
// Returns the innate factor if it takes off a part of the damage, but not all, and the attacker bypasses some of that.
// Otherwise returns nullopt.
std::optional<float> BypassedFactor(const ExtraValuesCollection& factors, float bypass) {
  const auto innate = bypass > 0 ? factors.TryGetValue(BaseArmour::InherentKey) : std::nullopt;
  return innate && *innate > 0 && *innate < 1 ? innate : std::nullopt;
}
}  // namespace

ExtraValuesCollection& ValuesByDamageType::operator[](DamageType type) {
  auto& values = _all[type];
  if (!values) values = std::make_unique<ExtraValuesCollection>();
  return *values;
}

ExtraValuesCollection* ValuesByDamageType::Find(DamageType type) const {
  auto* values = _all.Find(type);
  return values ? values->get() : nullptr;
}

void BaseArmour::Describe(Fields& f) {
  f("health", _health, Fill::Self);
  f("damageScale", _damageScale);
  f("resist", _resist);
}

void BaseArmour::Load() {
  // The flag is set before the tables are filled, so a second call returns at once and doesn't
  // overwrite values that were changed since.
  if (std::exchange(_isLoaded, true)) return;
  for (auto [type, value] : _damageScale) _scales[type].Set(InherentKey, value);
  for (auto [type, value] : _resist) _resists[type].Set(InherentKey, value);
}

void BaseArmour::OnCreated() {
  if (!_health) _health = Find<Health>();
  _health->DamageValidation.Add(DamageValidationId::BaseResist, this, [this](DamageValidationEventArgs& hit) {
    if (auto* type = hit.CustomData.Get<DamageType>()) hit.ModifiedDamage = ResistedDamage(hit, *type);
  });
}

int BaseArmour::ResistedDamage(const DamageValidationEventArgs& args, DamageType type) {
  const float bypass = CharacterBase::ResistBypassOf(args);
  int damage = args.ModifiedDamage;
  Resist().ForEachThatCovers(type, [&](const ExtraValuesCollection& factors) {
    damage = RoundToInt((1 - ResistOf(factors, bypass)) * float(damage));
  });
  DamageScale().ForEachThatCovers(type, [&](const ExtraValuesCollection& factors) {
    damage = RoundToInt(ScaleOf(factors, bypass) * float(damage));
  });
  return damage;
}

float BaseArmour::ResistOf(const ExtraValuesCollection& factors, float bypass) {
  // An innate resist of 0.5 with a bypass of 0.4 takes off 0.5 * 0.6 = 0.3 of the damage.
  return factors.Multiplier() * (BypassedFactor(factors, bypass) ? 1 - bypass : 1);
}

float BaseArmour::ScaleOf(const ExtraValuesCollection& factors, float bypass) {
  const auto innate = BypassedFactor(factors, bypass);
  // Takes the innate factor out of the product and puts back one moved towards 1. With factors 0.5
  // (innate) and 2 and a bypass of 0.5, that is 1 / 0.5 * 0.75 = 1.5. BypassedFactor rules out an
  // innate 0, by which this would divide.
  return innate ? factors.Multiplier() / *innate * Lerp(*innate, 1, bypass) : factors.Multiplier();
}
