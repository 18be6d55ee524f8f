// Tells who runs on the spot: a wall, a crowd or a gate holds him up, and his feet go on.
#pragma once
#include "engine/math/vector.hpp"

class Headway {
 public:
  // In every frame in which he is after something: where he is, where that is, and how far his feet have just gone on
  // his way. True while he had better wait. He tries again after a while, later each time, or once that is elsewhere.
  bool IsLost(Vec3 place, Vec3 goal, float stride);

 private:
  void Begin(Vec3 place);

  double _askedAt = 0, _waitsUntil = 0, _nextWait = 0;
  Vec3 _from, _missed;
  float _strides = 0, _seconds = 0;  // since he was there; only what he ran
};
