// The ritual washing in front of the exit: which altars are there, and which of them burn.
#pragma once
#include <set>
#include <string_view>
#include <vector>

#include "engine/core/guid.hpp"

// Holds the spots that were rolled and the set of those lit. Offer() and Solve() light only active
// spots, so comparing the two counts is enough to tell that every altar burns.
class HewnCaveLustrationRite {
 public:
  // None changes nothing, and neither does Dry, when the hero isn't wet. Open is returned instead
  // of Lit for the last altar.
  enum class Result { None, Dry, Lit, Open };

  static constexpr int Spots = 5;
  static constexpr std::string_view Purpose = "lustration";

  static constexpr int AltarsFor(int floor) { return floor < 4 ? 3 : 4; }
  static HewnCaveLustrationRite Roll(const Guid& block, std::string_view key, int floor);

  const std::vector<int>& ActiveSpots() const { return _active; }  // ascending
  int Altars() const { return int(_active.size()); }
  int Lit() const { return int(_lit.size()); }
  bool IsActive(int spot) const;
  bool IsLit(int spot) const { return _lit.contains(spot); }
  bool IsSolved() const { return Lit() >= Altars(); }

  Result Offer(int spot, bool isWet);
  void Solve() { _lit.insert(_active.begin(), _active.end()); }

 private:
  explicit HewnCaveLustrationRite(std::vector<int> active) : _active(std::move(active)) {}

  std::vector<int> _active;
  std::set<int> _lit;
};
