// A character's innate resistances, and its innate factors for each kind of damage.
#pragma once
#include <vector>

#include "engine/core/table.hpp"
#include "game/combat/damage/damage_pair.hpp"
#include "game/combat/health/health_base.hpp"

class Health;

// Values by kind of damage, each created on first use: `adders[DamageType::Pierce].Set(this, 0.1f)`.
class ValuesByDamageType {
 public:
  ExtraValuesCollection& operator[](DamageType type);
  ExtraValuesCollection* Find(DamageType type) const;
  void Remove(DamageType type) { _all.Remove(type); }
  bool IsEmpty() const { return _all.IsEmpty(); }

  template <class F> void ForEachThatCovers(DamageType type, F visit) const {
    for (auto& [kind, values] : _all)
      if (type.Is(kind)) visit(*values);
  }

 private:
  Table<DamageType, std::unique_ptr<ExtraValuesCollection>> _all;
};

class BaseArmour : public Component {
 public:
  // The key of the factors that the template sets. Of the factors below, attackers can bypass only these.
  static constexpr Name InherentKey = "BaseArmour";

  // For each kind, the product of its factors is the share of the damage that is taken off.
  ValuesByDamageType& Resist() {
    Load();
    return _resists;
  }
  // For each kind, the damage is multiplied by the product of its factors.
  ValuesByDamageType& DamageScale() {
    Load();
    return _scales;
  }

  int ResistedDamage(const DamageValidationEventArgs& args, DamageType type);
  static float ResistOf(const ExtraValuesCollection& factors, float bypass);
  static float ScaleOf(const ExtraValuesCollection& factors, float bypass);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Load();  // on first use, which may come before OnCreated

  Ref<Health> _health;
  std::vector<DamageResist> _damageScale, _resist;
  ValuesByDamageType _scales, _resists;
  bool _isLoaded = false;
};
