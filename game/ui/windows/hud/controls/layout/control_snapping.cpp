/*
 * Compares centres and edges on each axis separately, so a control can snap to one neighbour
 * horizontally and to another vertically.
 */
#include "game/ui/windows/hud/controls/layout/control_snapping.hpp"

#include <cmath>

ControlSnapping::Result ControlSnapping::Find(const Rect& moving, std::span<const Rect> others, float threshold) {
  Result best;
  auto check = [&](float mine, float theirs, float& offset, std::optional<float>& guide) {
    // Once a guide is set, its distance replaces the threshold: with a threshold of 10, an offset
    // of 6 gives way to -4, and a later 4 changes nothing.
    if (std::abs(theirs - mine) < (guide ? std::abs(offset) : threshold)) {
      offset = theirs - mine;
      guide = theirs;
    }
  };
  auto match = [&](Vec2 mine, Vec2 theirs) {
    check(mine.X, theirs.X, best.Offset.X, best.GuideX);
    check(mine.Y, theirs.Y, best.Offset.Y, best.GuideY);
  };
  for (const Rect& other : others) {
    match(moving.Center(), other.Center());
    match(moving.Min, other.Min);
    match(moving.Max, other.Max);
  }
  return best;
}
