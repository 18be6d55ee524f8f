// Shades that the player leads home one by one.
#pragma once
#include <algorithm>
#include <set>
#include <string_view>
#include <vector>

#include "engine/core/guid.hpp"

class ShadeRite {
 public:
  explicit ShadeRite(int count) : _count(std::max(count, 0)) {}

  static int CountFor(int floor, bool endless) { return floor > 5 || endless ? 5 : floor >= 3 ? 4 : 3; }
  // The spot at which each shade appears, out of `spots`: fewer entries than shades when there are fewer spots.
  static std::vector<int> StartSpots(const Guid& blockGuid, std::string_view key, int spots, int count);

  int Count() const { return _count; }
  int Home() const { return int(_home.size()); }
  bool IsHome(int shade) const { return _home.contains(shade); }
  bool IsSolved() const { return Home() >= _count; }

  bool Catch(int shade);  // true when this brought it home
  void Solve();

 private:
  int _count;
  std::set<int> _home;
};
