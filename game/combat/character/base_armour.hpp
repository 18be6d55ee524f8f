// What a character resists by nature, and what hurts it more or less than others.
#pragma once
#include <vector>

#include "engine/core/table.hpp"
#include "game/combat/damage/damage_pair.hpp"
#include "game/combat/health/health_base.hpp"

class Health;

// Values by kind of damage, each made when it is first asked for: `adders[DamageType::Pierce].Set(this, 0.1f)`.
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
  static constexpr Name InherentKey = "BaseArmour";  // of the factors that the file gives; only these can be bypassed

  // The product is the share that is taken off.
  ValuesByDamageType& Resist() {
    Load();
    return _resists;
  }
  // The product is a factor.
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
  void Load();  // when first asked, which others may do before this one wakes

  Ref<Health> _health;
  std::vector<DamageResist> _damageScale, _resist;
  ValuesByDamageType _scales, _resists;
  bool _isLoaded = false;
};
