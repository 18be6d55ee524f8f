#include "game/ui/windows/hud/controls/layout/ui_control.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_rect.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/hud_place.hpp"
#include "game/ui/kit/vector_extensions.hpp"
#include "game/ui/kit/widgets/keep_on_screen.hpp"
#include "game/ui/windows/hud/controls/layout/control_layout.hpp"

REGISTER_TYPE(UIControl);

static constexpr double ResolutionSettles = 1;  // seconds

void UIControl::OnCreated() {
  Object().FindOrAdd<HudPlace>();
  _cache = &ControlLayout::EntryOf(Object());
  ControlLayout::Saved().Changed.Add(this, &UIControl::Apply);  // a neighbour that moves away leaves room to grow
  Facade::Storage->SharedStorage->Settings.ResolutionScaleV2.ValueChanged.Add(
      this, [this](auto&&...) { return ApplyOnceSettled(); });
}

void UIControl::Apply() {
  Find<UiRect>()->SetAnchoredPosition(ToV2(_cache->AnchoredPosition));
  Tf().SetLocalScale(Vec3::One * _cache->LocalScale.Value() * SizeOfAll());
  KeepOnScreen(*Find<UiRect>());
}

Rect UIControl::OwnPlace() const {
  const auto& spot = *Tf().Parent()->Find<UiRect>();
  const Rect designed = spot.ScreenRect();
  const MobileUIControl& saved = ControlLayout::EntryOf(Object());
  const Vec2 middle = designed.Center() + ToV2(saved.AnchoredPosition) * (designed.Height() / spot.Size().Y);
  const Vec2 half = designed.Size() * (saved.LocalScale / 2);
  return {middle - half, middle + half};
}

// Those that overlap at their own sizes are meant to.
float UIControl::SizeOfAll() const {
  float size = ControlLayout::Saved().Scale;
  if (size <= 1) return size;
  const Rect own = OwnPlace();
  for (auto other : Tf().Parent()->Parent()->Object().FindAllBelow<UIControl>(true)) {
    if (other.Get() == this) continue;
    const Rect place = other->OwnPlace();
    size = std::min(size, std::max(1.f, ControlLayout::RoomToGrow(own, place)));
  }
  return size;
}

// Another screen.
void UIControl::OnLateFrame() {
  const Rect spot = Tf().Parent()->Find<UiRect>()->ScreenRect();
  if (std::exchange(_spot, spot) != spot) Apply();
}

Task<> UIControl::ApplyOnceSettled() {
  co_await Wait::Seconds(ResolutionSettles, this);
  Apply();
}
