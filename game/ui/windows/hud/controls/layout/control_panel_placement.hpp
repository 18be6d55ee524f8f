// Finds room beside a selected control for the panel with its settings.
#pragma once
#include <array>
#include <span>

#include "engine/math/bounds.hpp"

namespace ControlPanelPlacement {
using Places = std::array<Rect, 12>;

// Three on each side: the preferred one, the opposite one, below, above. They are kept in the area, and moved past what
// is blocked.
Places Candidates(bool preferLeft, const Rect& control, Vec2 size, const Rect& area, const Rect& blocked, float gap);

bool IsFree(const Rect& candidate, const Rect& control, const Rect& blocked);

// The free one that covers the fewest others; failing that, one that leaves the control to be seen; else the first.
int ChooseIndex(std::span<const Rect> candidates, const Rect& control, const Rect& blocked,
                std::span<const Rect> others);

Rect Choose(std::span<const Rect> others, bool preferLeft, const Rect& control, Vec2 size, const Rect& area,
            const Rect& blocked, float gap);
}  // namespace ControlPanelPlacement
