// Counts the enemies that a room may only have so many of. Filled anew each time the room is set up.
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

  // The room's one extra enemy. It may be asked for once, even if the limit then refuses it.
  bool TryTakeExtra(int limit) {
    if (_extraTaken) return false;
    _extraTaken = true;
    return TryTakeLimited(limit);
  }

  // How many of the wanted companions the room still takes.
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
// The local scale that gives an enemy its scale in the world under a scaled parent, along one axis.
inline float LocalAxis(float world, float parentLossy) {
  return world / (std::abs(parentLossy) < 1e-5f ? 1 : parentLossy);
}
}  // namespace SpawnScale
