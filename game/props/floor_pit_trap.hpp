// A trap that opens a pit in the floor. Code that plans paths over that floor listens to it.
#pragma once
#include "engine/core/event.hpp"

class IFloorPitTrap {
 public:
  virtual ~IFloorPitTrap() = default;
  Event<bool> PitChanged;  // true: it has opened
};
