#include "game/player/input/mouse_ray.hpp"

#include "engine/input/input.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/renderer.hpp"

namespace {
constexpr int MostCasts = 20;
constexpr float StepPast = 0.01f;
}  // namespace

std::optional<Ray> MouseRay::Current() {
  const auto camera = Camera::Main();
  if (!camera || !Input::LastUsed(DeviceKind::Mouse)) return std::nullopt;
  return camera->ScreenRay(Input::Value(MouseControl::Position));
}

std::optional<CastHit> MouseRay::PerformRaycast(Ray ray, LayerMask layers) {
  for (int i = 0; i < MostCasts; ++i) {
    const auto hit = Physics::Ray(ray.Origin, ray.Direction, Infinity, layers, Triggers::Ignore);
    if (!hit || !ShouldIgnore(*hit->Collider)) return hit;
    ray.Origin = hit->Point + ray.Direction * StepPast;
  }
  return std::nullopt;
}

bool MouseRay::ShouldIgnore(const Collider& collider) {
  if (As<const CharacterController>(&collider)) return false;
  if (auto scenery = collider.FindAbove<ISeeThrough>(); scenery && scenery->IsTransparent()) return true;
  const auto renderer = collider.FindAbove<Renderer>();
  return !renderer || !renderer->Enabled();
}
