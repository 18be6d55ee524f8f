// Counts the enemies whose number in a room is limited. It starts anew each time that the room is set up.
#pragma once
#include <algorithm>
#include <cmath>

class RoomCast {
 public:
  bool TryTakeLimited(int limit) {  // below 1: no limit
    if (limit <= 0) return true;
    if (_limited >= limit) return false;
    ++_limited;
    return true;
  }

  // Takes the room's one extra enemy. Only the first call can succeed, and not if the limit is reached.
  bool TryTakeExtra(int limit) {
    if (_extraTaken) return false;
    _extraTaken = true;
    return TryTakeLimited(limit);
  }

  // Returns how many of the wanted companions the room still has space for, and counts them.
  int TakeCompanions(int wanted, int cap) {
    if (cap > 0) wanted = std::min(wanted, cap - _companions);
    wanted = std::max(wanted, 0);
    _companions += wanted;
    return wanted;
  }

  void Reset() { *this = {}; }

 private:
  int _limited = 0;
  bool _extraTaken = false;
  int _companions = 0;
};

namespace SpawnScale {
// Returns the local scale, along one axis, that gives an enemy the world scale `world` under a scaled parent.
inline float LocalAxis(float world, float parentLossy) {
  return world / (std::abs(parentLossy) < 1e-5f ? 1 : parentLossy);
}
}  // namespace SpawnScale
