// Tools that hold charges, which come back with time.
#pragma once
#include "engine/core/date_time.hpp"
#include "engine/data/fields.hpp"
#include "game/save/schema/shared/player_cache.hpp"

struct ChargeableToolRechargeSettings {
  int MaxCharges = 5, ChargePerTime = 1;
  TimeSpan RechargeTime{0, 10, 0};
  void Describe(Fields& f) {
    f("maxCharges", MaxCharges);
    f("chargePerTime", ChargePerTime);
    f("rechargeTime", RechargeTime);
  }
};

// Implemented by a definition or a unique mechanic.
class IChargeableToolData {
 public:
  virtual ~IChargeableToolData() = default;
  virtual ::ChargeableTool& ChargeableTool() const = 0;
  virtual const ChargeableToolRechargeSettings& RechargeSettings() const = 0;
};

// Implemented by a definition that decides itself what its items show as their durability.
class ICustomDurability {
 public:
  virtual ~ICustomDurability() = default;
  virtual IObservableProperty<float>& CustomDurability() = 0;
};
