#include "engine/app/figure_culling.hpp"

#include "engine/animation/animator.hpp"
#include "engine/render/skinned_renderer.hpp"

static bool IsSeenByACamera(const Animator& animator) {
  const auto body = animator.Find<SkinnedRenderer>();
  return !body || body->UpdatesOffScreen || body->IsVisible();
}

void CullFiguresByCameras(bool isOn) { Animator::IsSeen = isOn ? &IsSeenByACamera : nullptr; }
