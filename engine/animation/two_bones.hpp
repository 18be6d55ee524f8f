// An arm or a leg: two bones that bring their end to a place.
#pragma once
#include "engine/math/quaternion.hpp"

class TwoBones {
 public:
  TwoBones() = default;
  TwoBones(Vec3 upper, Vec3 lower);  // the ways along both, as they rest

  float Length() const { return _upperLength + _lowerLength; }
  Vec3 Pole() const { return _pole; }  // to where the middle joint bends at rest

  struct Turns {  // from the rest
    Quat Upper, Lower;
  };
  Turns Reach(Vec3 way, Vec3 pole) const;  // as far as it can

 private:
  float _upperLength = 0, _lowerLength = 0;
  Vec3 _pole;
  Quat _upperRest, _lowerRest;  // turn the directions of the resting bones away
};
