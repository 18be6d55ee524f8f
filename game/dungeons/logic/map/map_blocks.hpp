// Which blocks of a stage the map shows, and from where the hero notices what is in them.
#pragma once
#include <cmath>
#include <set>
#include <vector>

#include "engine/core/guid.hpp"

enum class MapBlockState { Hidden, Known, Visited };

namespace MapBlockStates {
constexpr MapBlockState Of(bool revealed, bool enteredThisRun, bool runActive) {
  if (!revealed) return MapBlockState::Hidden;
  return runActive && !enteredThisRun ? MapBlockState::Known : MapBlockState::Visited;
}

// For a cap, which is drawn with the block it closes.
constexpr MapBlockState OfCap(bool revealed, bool enteredThisRun, bool parentRevealed, bool parentEnteredThisRun,
                              bool runActive) {
  return Of(revealed || parentRevealed, enteredThisRun || parentEnteredThisRun, runActive);
}

constexpr bool DrawsCollider(bool rendererEnabled, bool silent, bool blockRevealed) {
  return rendererEnabled || (blockRevealed && !silent);
}
}  // namespace MapBlockStates

// The blocks that the hero entered in a run.
class RunVisitedBlocks {
 public:
  bool Enter(const Guid& block) {  // true the first time
    if (!block || !_set.insert(block).second) return false;
    _order.push_back(block);
    return true;
  }
  bool Contains(const Guid& block) const { return _set.contains(block); }
  const std::vector<Guid>& InOrder() const { return _order; }
  void Clear() { *this = {}; }

 private:
  std::set<Guid> _set;
  std::vector<Guid> _order;
};

namespace MapSight {
// Whether the hero notices a marker at this distance in metres.
inline bool Sees(bool blockEnteredThisAttempt, double dx, double dy, double dz) {
  return blockEnteredThisAttempt && std::abs(dy) <= 4 && dx * dx + dz * dz <= 100;
}
}  // namespace MapSight
