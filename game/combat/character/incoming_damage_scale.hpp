// For components that change the damage of their character, and want estimates to know.
#pragma once
#include "game/combat/health/health_base.hpp"

class IIncomingDamageScale {
 public:
  virtual ~IIncomingDamageScale() = default;
  virtual int Scale(const DamageValidationEventArgs& args) = 0;  // what it would let through
};
