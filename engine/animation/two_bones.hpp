// An arm or a leg: turns two bones so that their end reaches a position.
#pragma once
#include "engine/math/quaternion.hpp"

class TwoBones {
 public:
  TwoBones() = default;
  TwoBones(Vec3 upper, Vec3 lower);  // from joint to joint, at rest

  float Length() const { return _upperLength + _lowerLength; }
  Vec3 Pole() const { return _pole; }  // the direction in which the middle joint bends at rest

  struct Turns {  // relative to the rest pose; Lower isn't relative to Upper
    Quat Upper, Lower;
  };
  Turns Reach(Vec3 way, Vec3 pole) const;  // puts the end at offset `way` from the first joint, or as near as it can

 private:
  float _upperLength = 0, _lowerLength = 0;
  Vec3 _pole;
  Quat _upperRest, _lowerRest;  // the inverse rotations of the resting bones
};
