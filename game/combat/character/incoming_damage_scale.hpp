// For components that change the damage which their character takes, so that estimates include it.
#pragma once
#include "game/combat/health/health_base.hpp"

class IIncomingDamageScale {
 public:
  virtual ~IIncomingDamageScale() = default;
  virtual int Scale(const DamageValidationEventArgs& args) = 0;  // returns the damage that this component leaves
};
