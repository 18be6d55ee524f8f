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
  auto apply = [this](auto&&...) { Apply(); };
  _cache->AnchoredPosition.ValueChanged.Add(this, apply);
  _cache->LocalScale.ValueChanged.Add(this, apply);
  Facade::Storage->SharedStorage->Settings.ResolutionScaleV2.ValueChanged.Add(
      this, [this](auto&&...) { return ApplyOnceSettled(); });
}

void UIControl::Apply() {
  Find<UiRect>()->SetAnchoredPosition(ToV2(_cache->AnchoredPosition));
  Tf().SetLocalScale(Vec3::One * _cache->LocalScale.Value());
  KeepOnScreen(*Find<UiRect>());
}

// Another screen, or another size of all controls.
void UIControl::OnLateFrame() {
  const Rect spot = Tf().Parent()->Find<UiRect>()->ScreenRect();
  if (std::exchange(_spot, spot) != spot) Apply();
}

Task<> UIControl::ApplyOnceSettled() {
  co_await Wait::Seconds(ResolutionSettles, this);
  Apply();
}
