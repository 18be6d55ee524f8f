// Interfaces that a weapon's unique mechanic may have. The victim's part of the damage calculation looks for them.
#pragma once
#include "game/combat/health/health_base.hpp"

class CharacterBase;

class ISickleMechanic {  // neither armour nor resists help the undead against it
 public:
  virtual ~ISickleMechanic() = default;
  static bool IsOn(Ref<SceneObject> damager);  // whether it is a weapon with such a mechanic
};

class IStackingMechanic {  // leaves an effect on the victim, after his resists have been applied
 public:
  virtual ~IStackingMechanic() = default;
  virtual void TryStack(CharacterBase& target, const DamageValidationEventArgs& args) = 0;
};
