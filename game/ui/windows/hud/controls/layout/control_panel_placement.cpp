/*
 * Lists twelve places for the panel around the control, then picks one in two passes, first with
 * the strict rule and then with a looser one. Within a pass, the fewest covered controls win, and
 * the order of the list settles ties.
 */
#include "game/ui/windows/hud/controls/layout/control_panel_placement.hpp"

#include <algorithm>
#include <optional>

namespace {
enum class Side { Left, Right, Below, Above };

// The panel's lower left corner, moved along one axis so that the panel lies on that side of `what`.
Vec2 Beside(const Rect& what, Side side, Vec2 corner, Vec2 size, float gap) {
  switch (side) {
    case Side::Left: return {what.Min.X - gap - size.X, corner.Y};
    case Side::Right: return {what.Max.X + gap, corner.Y};
    case Side::Below: return {corner.X, what.Min.Y - gap - size.Y};
    case Side::Above: return {corner.X, what.Max.Y + gap};
  }
  return corner;
}

// The lower limit is applied last, so a panel larger than the area starts at its lower left edge
// and sticks out at the other end: with an area of 0 to 100 and a size of 120, it lies at 0 to
// 120.
Rect KeptIn(const Rect& area, Vec2 corner, Vec2 size) {
  const Vec2 min{std::max(area.Min.X, std::min(corner.X, area.Max.X - size.X)),
                 std::max(area.Min.Y, std::min(corner.Y, area.Max.Y - size.Y))};
  return {min, min + size};
}

ptrdiff_t CountOverlaps(const Rect& candidate, std::span<const Rect> others) {
  return std::ranges::count_if(others, [&](const Rect& other) { return candidate.Touches(other); });
}

// Returns nothing if no candidate is allowed. Only a smaller count replaces the best one, so the
// earliest of equals stays.
std::optional<int> Pick(std::span<const Rect> candidates, std::span<const Rect> others, auto isAllowed) {
  std::optional<int> best;
  ptrdiff_t fewest = 0;
  for (size_t i = 0; i < candidates.size(); ++i) {
    if (!isAllowed(candidates[i])) continue;
    const ptrdiff_t overlaps = CountOverlaps(candidates[i], others);
    if (!best || overlaps < fewest) {
      best = int(i);
      fewest = overlaps;
    }
  }
  return best;
}
}  // namespace

auto ControlPanelPlacement::Candidates(bool preferLeft, const Rect& control, Vec2 size, const Rect& area,
                                       const Rect& blocked, float gap) -> Places {
  using enum Side;
  // Aligned with the control's middle, with its upper or left edge, and with its lower or right one.
  const Vec2 alignments[]{
      control.Center() - size * 0.5f, {control.Min.X, control.Max.Y - size.Y}, {control.Max.X - size.X, control.Min.Y}};
  Places places;
  // Four sides times three alignments fill the array exactly. The iterator isn't checked, so
  // another side or alignment needs a larger Places.
  auto next = places.begin();
  for (Side side : {preferLeft ? Left : Right, preferLeft ? Right : Left, Below, Above})
    for (Vec2 aligned : alignments) {
      // Keeping a place in the area can push it back over the control: with the control's left
      // edge at 100, a gap of 10 and a width of 300, the left place starts at -210 and is moved to
      // 0. IsFree rejects it later.
      const Rect place = KeptIn(area, Beside(control, side, aligned, size, gap), size);
      *next++ = place.Touches(blocked) ? KeptIn(area, Beside(blocked, side, place.Min, size, gap), size) : place;
    }
  return places;
}

bool ControlPanelPlacement::IsFree(const Rect& candidate, const Rect& control, const Rect& blocked) {
  return !candidate.Touches(control) && !candidate.Touches(blocked);
}

int ControlPanelPlacement::ChooseIndex(std::span<const Rect> candidates, const Rect& control, const Rect& blocked,
                                       std::span<const Rect> others) {
  if (auto free = Pick(candidates, others, [&](const Rect& place) { return IsFree(place, control, blocked); }))
    return *free;
  // The second pass accepts places over the blocked rectangle, but still none over the control.
  return Pick(candidates, others, [&](const Rect& place) { return !place.Touches(control); }).value_or(0);
}

Rect ControlPanelPlacement::Choose(std::span<const Rect> others, bool preferLeft, const Rect& control, Vec2 size,
                                   const Rect& area, const Rect& blocked, float gap) {
  const Places places = Candidates(preferLeft, control, size, area, blocked, gap);
  return places[size_t(ChooseIndex(places, control, blocked, others))];
}
