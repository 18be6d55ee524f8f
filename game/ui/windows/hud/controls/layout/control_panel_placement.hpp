// Finds room beside a selected control for the panel with its settings.
#pragma once
#include <array>
#include <span>

#include "engine/math/bounds.hpp"

namespace ControlPanelPlacement {
using Places = std::array<Rect, 12>;

// Three places on each side of the control: the preferred side, the opposite one, below, above. They are kept in the
// area, and moved past the blocked rectangle as far as the area allows.
Places Candidates(bool preferLeft, const Rect& control, Vec2 size, const Rect& area, const Rect& blocked, float gap);

bool IsFree(const Rect& candidate, const Rect& control, const Rect& blocked);

// Returns the index of the free candidate that covers the fewest of `others`. If no candidate is free, returns one that
// doesn't cover the control, or 0 if all of them do.
int ChooseIndex(std::span<const Rect> candidates, const Rect& control, const Rect& blocked,
                std::span<const Rect> others);

Rect Choose(std::span<const Rect> others, bool preferLeft, const Rect& control, Vec2 size, const Rect& area,
            const Rect& blocked, float gap);
}  // namespace ControlPanelPlacement
