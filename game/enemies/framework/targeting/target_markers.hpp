// Marks for colliders that must not be aimed at, on the colliders' objects.
#pragma once
#include "engine/scene/component.hpp"

class SkipDetectingTarget : public Component {};        // the hero doesn't lock on it
class ExcludeRangedWeaponTarget : public Component {};  // the hero's ranged weapons don't aim at it

// Marks the controller of a ghost: weapons with only physical damage do it little or no harm, unless it is frozen or
// petrified.
class IGhost {
 public:
  virtual ~IGhost() = default;
};
