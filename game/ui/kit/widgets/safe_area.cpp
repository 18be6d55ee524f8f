/*
 * Once per frame, these components turn the safe rectangle that Screen reports into anchors or a
 * scale for their own UiRect. Three of them divide its edges by the screen size, which gives
 * shares of the parent. The last one leaves the anchors alone and scales its frame.
 */
#include "game/ui/kit/widgets/safe_area.hpp"

#include "engine/camera/screen.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/ui_rect.hpp"

REGISTER_TYPE(SafeAreaBot);
REGISTER_TYPE(SafeAreaTop);
REGISTER_TYPE(SafeAreaSides);
REGISTER_TYPE(SafeAreaFit);

// Clearing the size and position on both axes makes the rectangle end exactly at its anchors, so
// horizontal offsets are lost as well.
static void Anchor(UiRect& area, float lower, float upper) {
  constexpr float Tolerance = 1e-5f;
  if (std::abs(lower - area.AnchorMin().Y) < Tolerance && std::abs(upper - area.AnchorMax().Y) < Tolerance) return;
  area.SetAnchors({area.AnchorMin().X, lower}, {area.AnchorMax().X, upper});
  area.SetSizeDelta({});
  area.SetAnchoredPosition({});
}

void SafeAreaBot::OnFrame() {
  UiRect& area = *Find<UiRect>();
  Anchor(area, Screen::SafeArea().Min.Y / Screen::Size().Y, area.AnchorMax().Y);
}

void SafeAreaTop::OnFrame() {
  UiRect& area = *Find<UiRect>();
  Anchor(area, area.AnchorMin().Y, Screen::SafeArea().Max.Y / Screen::Size().Y);
}

void SafeAreaSides::OnFrame() {
  UiRect& area = *Find<UiRect>();
  const float left = Screen::SafeArea().Min.X / Screen::Size().X, right = Screen::SafeArea().Max.X / Screen::Size().X;
  if (left != area.AnchorMin().X || right != area.AnchorMax().X)
    area.SetAnchors({left, area.AnchorMin().Y}, {right, area.AnchorMax().Y});
}

void SafeAreaFit::OnFrame() {
  UiRect& frame = *Find<UiRect>();
  const Vec2 whole = static_cast<const UiRect&>(*frame.Parent()).Size(), screen = Screen::Size();
  const Rect safe = Screen::SafeArea();
  float scale = 1;
  for (Axis axis : {Axis::X, Axis::Y}) {
    // The frame is centred, so the larger margin counts on both sides. If 100 of 2000 pixels are
    // hidden on the left and none on the right, the room is 90% of the parent.
    const float hidden = std::max(On(axis, safe.Min), On(axis, screen) - On(axis, safe.Max));
    const float room = On(axis, whole) * (1 - 2 * hidden / On(axis, screen));
    // The tighter axis decides, and the scale never exceeds 1.
    if (room > 0 && room < frame.Length(axis)) scale = std::min(scale, room / frame.Length(axis));
  }
  if (scale != frame.LocalScale().X) frame.SetLocalScale({scale, scale, 1});
}
