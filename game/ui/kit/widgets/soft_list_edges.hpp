// Fades the upper and lower edge of a list, but only where the list continues.
#pragma once
#include "engine/ui/ui_mask.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"

// An inset below 0 pushes the mask's fade out of the view, so the edge is hard at the end of the list.
inline void SoftenListEdges(UiMask& mask, const UiScroll& list, float fade, float sides = 0) {
  const float above = list.Content()->AnchoredPosition().Y;
  const float below = std::max(0.f, list.Overflow().Y) - above;
  const Vec4 insets{-sides, std::clamp(below, 0.f, fade) - fade, -sides, std::clamp(above, 0.f, fade) - fade};
  if (insets != mask.Insets()) mask.SetInsets(insets);
}
