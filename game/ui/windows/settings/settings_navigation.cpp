/*
 * Links controls by their places on the screen. Callers collect the usable controls and pass them
 * to Link, which asks Find for a neighbour in each direction. Nothing is remembered between calls,
 * so the links must be built again after controls move, appear or become unusable.
 */
#include "game/ui/windows/settings/settings_navigation.hpp"

#include "engine/ui/ui_canvas.hpp"

void SettingsNavigation::CollectInteractable(const Component& root, std::vector<Ref<UiSelectable>>& into) {
  into = root.FindAllBelow<UiSelectable>();
  std::erase_if(into, [](auto control) { return !control->Interactable(); });
}

Ref<UiSelectable> SettingsNavigation::Find(const UiSelectable& from, MoveDirection direction,
                                           std::span<const Ref<UiSelectable>> candidates) {
  const bool isLevel = direction == MoveDirection::Left || direction == MoveDirection::Right;
  const Axis ahead = isLevel ? Axis::X : Axis::Y, aside = isLevel ? Axis::Y : Axis::X;
  const float sign = direction == MoveDirection::Right || direction == MoveDirection::Up ? 1 : -1;
  const Rect own = from.Area().ScreenRect();
  // Distance ahead runs from this control's near edge to the other's centre, so a control whose
  // centre isn't past that edge is no candidate.
  const float edge = On(ahead, sign > 0 ? own.Max : own.Min);

  Ref<UiSelectable> best;
  float least = Infinity;
  for (auto candidate : candidates) {
    const Rect other = candidate->Area().ScreenRect();
    const float forward = (On(ahead, other.Center()) - edge) * sign;
    if (candidate.Get() == &from || forward <= 0) continue;
    // Negative if the two overlap sideways, which then costs nothing.
    const float gap =
        std::max(On(aside, own.Min), On(aside, other.Min)) - std::min(On(aside, own.Max), On(aside, other.Max));
    // A control 200 ahead without a gap scores 200 and beats one 50 ahead with a gap of 20, which
    // scores 250. On a tie the earlier candidate stays.
    const float score = forward + SidewaysCost * std::max(gap, 0.f);
    if (score < least) {
      best = candidate;
      least = score;
    }
  }
  return best;
}

void SettingsNavigation::Link(std::span<const Ref<UiSelectable>> controls) {
  UiCanvas::FlushAll();  // controls that were just shown haven't been laid out yet
  for (auto control : controls) {
    auto towards = [&](MoveDirection direction) { return Find(*control, direction, controls); };
    control->Navigate(UiSelectable::Links{towards(MoveDirection::Left), towards(MoveDirection::Up),
                                          towards(MoveDirection::Right), towards(MoveDirection::Down)});
  }
}
