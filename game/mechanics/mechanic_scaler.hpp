// Factors by which mechanics multiply one of the hero's values. Each mechanic has at most one: a new one replaces it.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/core/table.hpp"

class EquipmentData;
class HealthBase;
class UniqueMechanic;

class MechanicScaler {
 public:
  void Set(Ref<const UniqueMechanic> source, float scale) { _scales[source] = scale; }
  bool Remove(Ref<const UniqueMechanic> source) { return _scales.Remove(source); }

  const Table<Ref<const UniqueMechanic>, float>& Scales() const { return _scales; }
  int Count() const { return _scales.Count(); }
  float Multiplier() const;

  static bool AppliesTo(const UniqueMechanic& source, const EquipmentData* weapon);  // whether the weapon carries it

 private:
  Table<Ref<const UniqueMechanic>, float> _scales;
};

// Each factor applies to one target only.
class TargetMechanicScaler {
 public:
  struct TargetScale {
    Ref<const HealthBase> Target;
    float Scale = 1;
    bool OwnWeaponOnly = false;
  };

  void Set(Ref<const UniqueMechanic> source, Ref<const HealthBase> target, float scale, bool ownWeaponOnly) {
    _scales[source] = {target, scale, ownWeaponOnly};
  }
  bool Remove(Ref<const UniqueMechanic> source) { return _scales.Remove(source); }
  const Table<Ref<const UniqueMechanic>, TargetScale>& Scales() const { return _scales; }

 private:
  Table<Ref<const UniqueMechanic>, TargetScale> _scales;
};
