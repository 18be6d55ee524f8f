// Detects an enemy that runs on the spot because a wall, a crowd or a gate holds it up.
#pragma once
#include "engine/math/vector.hpp"

class Headway {
 public:
  // Call it in every frame of a pursuit. `stride` is how far the enemy's feet have just moved along its path. Returns
  // true while it should wait. It may try again after 1.5 s, later after 3 s, or once the goal has moved.
  bool IsLost(Vec3 place, Vec3 goal, float stride);

 private:
  void Begin(Vec3 place);

  double _askedAt = 0, _waitsUntil = 0, _nextWait = 0;
  Vec3 _from, _missed;
  float _strides = 0, _seconds = 0;  // since it was at `_from`, counted only while it runs
};
