// Implemented by an attacker's components that react when his blow or shot is blocked, or his kick bounces off.
#pragma once
#include "game/combat/health/health_base.hpp"

class IBlockableAttacker {
 public:
  virtual ~IBlockableAttacker() = default;
  virtual void Blocked(DamageValidationEventArgs& args) = 0;

  static void TellAll(const SceneObject& attacker, DamageValidationEventArgs& args) {
    for (auto blockable : attacker.FindAll<IBlockableAttacker>())
      if (blockable) blockable->Blocked(args);
  }
};
