// Lets a thing that is no character burn, get wet, be shocked and freeze. It can't be poisoned or petrified, and no
// words pop up over it.
#pragma once
#include "game/combat/health/health.hpp"
#include "game/combat/over_time/elemental_kinds.hpp"
#include "game/combat/statuses/status_carrier.hpp"

class ElementalCompatibleImplementation : public Component,
                                          public IDotCompatibleProvider<IFlammable>,
                                          public IDotCompatibleProvider<IElectriciable>,
                                          public IDotCompatibleProvider<IWet>,
                                          public IDotCompatibleProvider<IFreezable>,
                                          public IDotCompatibleProvider<IWindable>,
                                          public IDotCompatibleProvider<IRootable> {
 public:
  Ref<::Health> Health() const { return _health; }
  bool IsFrozen() const { return _statuses.Ice.IsFrozen(); }

  ADot& Implementation(IFlammable) override { return _statuses.Fire(); }
  ADot& Implementation(IElectriciable) override { return _statuses.Electricity(); }
  ADot& Implementation(IWet) override { return _statuses.Water(); }
  ADot& Implementation(IFreezable) override { return _statuses.Cold(); }
  ADot& Implementation(IWindable) override { return _statuses.Wind(); }
  ADot& Implementation(IRootable) override { return _statuses.Earth(); }

  void Describe(Fields& f) override;

 protected:
  StatusCarrier& Statuses() { return _statuses; }

 private:
  Ref<::Health> _health;
  StatusCarrier _statuses{Object(), this};
};
