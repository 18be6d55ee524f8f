// Masks that bring back enemies who fall near them. The hall is passed when all masks are broken and no enemy is left.
#pragma once
#include <span>
#include <vector>

#include "engine/math/vector.hpp"

class EchoesChorus {
 public:
  static constexpr float Radius = 6, Height = 4;  // metres from a mask, within which the fallen rise again
  static constexpr double EchoDelay = 3;          // seconds after their death
  static bool InCircle(Vec3 death, Vec3 mask);
  static int MaskHitPoints(int floor);

  EchoesChorus(int masks, int floor);

  int Count() const { return int(_broken.size()); }
  int Broken() const;
  bool AllBroken() const { return Broken() == Count(); }
  bool IsStanding(int mask) const { return mask >= 0 && mask < Count() && !_broken[size_t(mask)]; }
  bool Echoes(Vec3 death, std::span<const Vec3> masks) const;
  int PortalWave() const;  // the wave called by the latest mask to break; -1: none

  bool Break(int mask);  // false if it can't be broken any more
  bool IsCleared(int living) const { return living < 1 && AllBroken(); }
  bool IsSolved() const { return _isSolved; }
  void Solve();

 private:
  std::vector<bool> _broken;
  int _floor;
  bool _isSolved = false;
};
