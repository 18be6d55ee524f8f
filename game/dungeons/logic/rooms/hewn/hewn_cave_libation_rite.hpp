// Basins in front of the exit that the hero fills from the spring, and how many enemies rise from the cave's water
// after each but the last.
#pragma once
#include <algorithm>
#include <vector>

class HewnCaveLibationRite {
 public:
  static constexpr int BasinsFor(int floor) { return floor < 4 ? 3 : 4; }
  static constexpr int RisersFor(int floor) { return floor < 5 ? 1 : 2; }

  explicit HewnCaveLibationRite(int floor) : _risersPerPour(RisersFor(floor)), _filled(size_t(BasinsFor(floor))) {}

  int Basins() const { return int(_filled.size()); }
  int RisersPerPour() const { return _risersPerPour; }
  int Filled() const { return int(std::ranges::count(_filled, true)); }
  bool IsSolved() const { return Filled() >= Basins(); }
  bool IsFilled(int basin) const { return Has(basin) && _filled[size_t(basin)]; }

  bool Pour(int basin) {  // false if there is no such basin, or it is full
    if (!Has(basin) || IsFilled(basin)) return false;
    _filled[size_t(basin)] = true;
    return true;
  }
  void Solve() { _filled.assign(_filled.size(), true); }

 private:
  bool Has(int basin) const { return basin >= 0 && basin < Basins(); }

  int _risersPerPour;
  std::vector<bool> _filled;
};
