// How the hero leaps at an enemy with one kind of weapon. All times are in seconds at speed 1.
#pragma once
#include "engine/core/name.hpp"
#include "engine/data/fields.hpp"

struct LeapMove {
  Name State;
  float TakeOff = 0, Landing = 0;
  float ExitTime = 0;  // shortens the move: the hero is free again this much earlier
  float Speed = 1;

  bool IsSet() const { return bool(State); }
  float AirTime() const { return Speed > 0 ? (Landing - TakeOff) / Speed : 0; }
  void Describe(Fields& f) {
    f("state", State);
    f("takeOff", TakeOff);
    f("landing", Landing);
    f("exitTime", ExitTime);
    f("speed", Speed);
  }
};
