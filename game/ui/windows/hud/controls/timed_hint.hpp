// A tooltip that is hidden after some seconds, even while the game is paused.
#pragma once
#include <optional>

#include "game/ui/kit/overlays/tooltip.hpp"

struct TimedHint {
  Ref<Tooltip> View;
  std::optional<double> HideAt;

  void Show(LocString text, float seconds) {
    View->Show(std::move(text));
    HideAt = Time::Now(Clock::Unscaled) + seconds;
  }
  void Hide() {
    if (View) View->Hide();
    HideAt.reset();
  }
  void HideIfDue() {  // to be called in every frame
    if (HideAt && Time::Now(Clock::Unscaled) >= *HideAt) Hide();
  }
};
