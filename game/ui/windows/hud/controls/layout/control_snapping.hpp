// Lines a dragged control up with the others.
#pragma once
#include <optional>
#include <span>

#include "engine/math/bounds.hpp"

namespace ControlSnapping {
struct Result {
  Vec2 Offset;                          // 0 on an axis without a match
  std::optional<float> GuideX, GuideY;  // the lines that it has snapped to
};

// Centres snap to centres, and edges to the same edge of others, if they are nearer than the threshold. The nearest
// match wins, or the first of equally near ones.
Result Find(const Rect& moving, std::span<const Rect> others, float threshold);
}  // namespace ControlSnapping
