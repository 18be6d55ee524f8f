// Marks on the objects of colliders that are not to be aimed at.
#pragma once
#include "engine/scene/component.hpp"

class SkipDetectingTarget : public Component {};        // the hero doesn't lock on it
class ExcludeRangedWeaponTarget : public Component {};  // ranged weapons neither aim at it nor count it as hittable

// Marks the controller of an enemy that only weapons with other than physical damage can hurt.
class IGhost {
 public:
  virtual ~IGhost() = default;
};
