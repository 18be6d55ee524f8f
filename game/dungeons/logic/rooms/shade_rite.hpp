// Shades that the player sends home one by one, by catching them.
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
  // Returns the spot at which each shade appears. If there are fewer `spots` than shades, returns only that many.
  static std::vector<int> StartSpots(const Guid& blockGuid, std::string_view key, int spots, int count);

  int Count() const { return _count; }
  int Home() const { return int(_home.size()); }
  bool IsHome(int shade) const { return _home.contains(shade); }
  bool IsSolved() const { return Home() >= _count; }

  bool Catch(int shade);  // true if this brought the shade home
  void Solve();

 private:
  int _count;
  std::set<int> _home;
};
