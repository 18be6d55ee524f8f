#include "game/player/interaction/interactable_indicator.hpp"

#include "engine/render/renderer.hpp"
#include "game/player/interaction/hide_detecting_target.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

REGISTER_TYPE(InteractableIndicator);
REGISTER_TYPE(InteractableIndicatorBounds);
REGISTER_TYPE(HideDetectingTarget);

namespace {
constexpr float Margin = 0.2f;
}

Bounds InteractableIndicatorBounds::Bounds() const { return Bounds::Around(Tf().Position(), Tf().Scale()); }

void InteractableIndicator::Initialize(Transform& trackTransform) {
  _trackTransform = &trackTransform;
  OnLateFrame();
  if (auto hiding = trackTransform.FindAbove<HideDetectingTarget>()) {
    hiding->Deactivator.StateChanged.Add(this, [this](bool isShown) { Object().SetActive(isShown); });
    Object().SetActive(hiding->Deactivator.IsActive());
  }
}

Bounds InteractableIndicator::TrackedBounds() const {
  if (auto given = _trackTransform->FindBelow<InteractableIndicatorBounds>()) return given->Bounds();
  if (auto renderer = _trackTransform->FindBelow<Renderer>()) return renderer->WorldBounds();
  return Bounds::Around(_trackTransform->Position(), Vec3::One);
}

void InteractableIndicator::OnLateFrame() {
  if (!_trackTransform) {
    Object().Destroy();
    return;
  }
  const Bounds box = TrackedBounds();
  const Vec3 size = box.Size();
  const float shown = WindowManager::ActiveWindows.Any() ? 0 : 1;  // or it would cover the hero next to the quick menu
  Tf().SetPose(box.Center(), Quat::Identity);
  Tf().SetLocalScale(Vec3::One * ((Clamp01(std::max({size.X, size.Y, size.Z})) + Margin) * ScaleMultiplier * shown));
}
