// What the unique mechanic of a weapon may be, for the victim's side of the damage pipeline.
#pragma once
#include "game/combat/health/health_base.hpp"

class CharacterBase;

class ISickleMechanic {  // neither armour nor resists help the undead against it
 public:
  virtual ~ISickleMechanic() = default;
  static bool IsOn(Ref<SceneObject> damager);  // whether that is a weapon with such a mechanic
};

class IStackingMechanic {  // leaves something on the victim, once his resists have had their say
 public:
  virtual ~IStackingMechanic() = default;
  virtual void TryStack(CharacterBase& target, const DamageValidationEventArgs& args) = 0;
};
