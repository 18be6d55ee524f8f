#include "game/world/light_rays/reflecting_light_ray.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/physics.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/render/light.hpp"
#include "engine/render/line_renderer.hpp"
#include "engine/scene/clone.hpp"
#include "game/world/light_rays/reflecting_surface.hpp"

REGISTER_TYPE(ReflectingLightRay);

template <class T> T& ReflectingLightRay::Pool<T>::Take(Transform& parent) {
  if (Taken == Copies.size()) Copies.push_back(&Clone(*Model->Get<T>(), Place::Under(parent)));
  T& copy = *Copies[Taken++];
  copy.Object().SetActive(true);
  return copy;
}

template <class T> void ReflectingLightRay::Pool<T>::EndFrame() {
  for (size_t i = std::exchange(Taken, 0); i < Copies.size(); ++i) Copies[i]->Object().SetActive(false);
}

void ReflectingLightRay::OnLateFrame() {
  Guarded(this, [this] { Trace(); });
  _lines.EndFrame();
  _lights.EndFrame();
}

void ReflectingLightRay::Trace() {
  Vec3 origin = Tf().Position(), direction = Tf().Forward();
  for (int bounce = 0; direction != Vec3::Zero; ++bounce) {
    const float falloff = _intensityFalloff(float(bounce) / float(std::max(1, _maxReflections)));
    const auto hit = Physics::Ray(origin, direction, _maxRayDistance, Layers::All, Triggers::Ignore);

    LineRenderer& line = _lines.Take(Tf());
    line.SetPoint(0, origin);
    line.SetPoint(1, hit ? hit->Point : origin + direction * _maxRayDistance);
    line.Style.StartColor.A = line.Style.EndColor.A = _initialAlpha * falloff;
    if (!hit) return;

    Light& light = _lights.Take(Tf());
    light.Tf().SetPose(hit->Point - direction * _hitLightOffset, Quat::Look(direction));
    light.Intensity = _initialIntensity * falloff;

    const auto surface = bounce < _maxReflections ? hit->Collider->FindAbove<ReflectingSurface>() : nullptr;
    if (surface) {
      direction = surface->Reflect(direction);
      origin = surface->ReflectFromCenter() ? surface->Tf().Position() : hit->Point;
    }
    Tell(*hit);
    if (!surface) return;
  }
}

void ReflectingLightRay::Tell(const CastHit& hit) {
  const auto body = hit.Collider->Body();
  for (Transform* at = body ? &body->Tf() : &hit.Collider->Tf(); at; at = at->Parent()) {
    const auto& components = at->Object().Components();
    for (size_t i = 0; i < components.size(); ++i)  // HitBy may add a component
      if (auto* callback = As<IReflectLightRayCallback>(components[i])) callback->HitBy(*this, hit);
  }
}

void ReflectingLightRay::Describe(Fields& f) {
  f("lineTemplate", _lines.Model, Fill::Required);
  f("hitLightTemplate", _lights.Model, Fill::Required);
  f("initialIntensity", _initialIntensity);
  f("initialAlpha", _initialAlpha);
  f("maxReflections", _maxReflections);
  f("intensityFalloff", _intensityFalloff);
  f("maxRayDistance", _maxRayDistance);
  f("hitLightOffset", _hitLightOffset);
}
