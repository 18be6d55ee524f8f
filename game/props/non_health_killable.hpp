// What can be destroyed though it has no hit points: straw that burns.
#pragma once
#include "engine/core/event.hpp"

class INonHealthKillable {
 public:
  virtual ~INonHealthKillable() = default;
  Event<INonHealthKillable&> Killed;
};
