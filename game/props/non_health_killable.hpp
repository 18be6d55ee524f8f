// Something that can be destroyed though it has no hit points, such as straw that burns.
#pragma once
#include "engine/core/event.hpp"

class INonHealthKillable {
 public:
  virtual ~INonHealthKillable() = default;
  Event<INonHealthKillable&> Killed;
};
