#include "game/ui/windows/hud/controls/layout/ui_control.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_rect.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/hud_place.hpp"
#include "game/ui/kit/vector_extensions.hpp"
#include "game/ui/kit/widgets/keep_on_screen.hpp"
#include "game/ui/windows/hud/controls/layout/control_layout.hpp"
#include "game/ui/windows/hud/controls/layout/control_spots.hpp"

REGISTER_TYPE(UIControl);

static constexpr double ResolutionSettles = 1;  // seconds

void UIControl::OnCreated() {
  if (!Find<HudPlace>()) Object().Add<HudPlace>().SetRank(HudPlace::Rank::Control);
  _cache = &ControlLayout::EntryOf(Object());
  ControlLayout::Saved().Changed.Add(this, [this] {  // even another control's change, which may push this one
    const UiCanvas* canvas = UiCanvas::DrawnOn(Tf());
    if (canvas && canvas->Running())
      Apply();
    else
      _spot = {};  // hidden while the player edits the layout: OnLateFrame applies several changes at once
  });
  Facade::Storage->SharedStorage->Settings.ResolutionScaleV2.ValueChanged.Add(
      this, [this](auto&&...) { return ApplyOnceSettled(); });
}

void UIControl::Apply() {
  const auto spots = FindAbove<ControlSpots>(true);  // true: even if it is inactive, as with a gamepad
  const auto room = spots ? spots->RoomFor(*this) : ControlSpots::Room{.Size = ControlLayout::Saved().Scale};
  Find<UiRect>()->SetAnchoredPosition(ToV2(_cache->AnchoredPosition) + room.Shift);
  Tf().SetLocalScale(Vec3::One * _cache->LocalScale.Value() * room.Size);
  KeepOnScreen(*Find<UiRect>());
}

Rect UIControl::OwnPlace(const Transform& space) const {
  const Rect designed = Tf().Parent()->Find<UiRect>()->In(space);
  const MobileUIControl& saved = ControlLayout::EntryOf(Object());
  const Vec2 middle = designed.Center() + ToV2(saved.AnchoredPosition), half = designed.Size() * (saved.LocalScale / 2);
  return {middle - half, middle + half};
}

// Applies the layout again on another screen, or after the save has changed while the control was hidden.
void UIControl::OnLateFrame() {
  const Rect spot = Tf().Parent()->Find<UiRect>()->ScreenRect();
  if (std::exchange(_spot, spot) != spot) Apply();
}

Task<> UIControl::ApplyOnceSettled() {
  co_await Wait::Seconds(ResolutionSettles, this);
  Apply();
}
