// A trap that takes the floor away. Those who plan ways over that floor listen to it.
#pragma once
#include "engine/core/event.hpp"

class IFloorPitTrap {
 public:
  virtual ~IFloorPitTrap() = default;
  Event<bool> PitChanged;  // true: it has opened
};
