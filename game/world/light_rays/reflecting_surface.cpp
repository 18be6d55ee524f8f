#include "game/world/light_rays/reflecting_surface.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene.hpp"
#include "game/world/pulling/movable_ab_dolly_intractable.hpp"

REGISTER_TYPE(ReflectingSurface);

Vec3 ReflectingSurface::Reflect(Vec3 inDirection) {
  LastReflected = inDirection - ProjectOn(inDirection, Tf().Forward()) * 2;
  if (_reflectHorizontal) LastReflected = Normalized(Flat(LastReflected));
  _lastReflectedAt = Time::Now();
  LeadTheView();
  return LastReflected;
}

// A player who turns a lit mirror wants to see where the ray goes, not where the mirror faces.
void ReflectingSurface::LeadTheView() {
  const auto dolly = FindAbove<MovableABDollyIntractable>();
  if (!dolly) return;
  if (!_lookTransform) _lookTransform = &Object().InScene()->Create("LookTransform", &Tf()).Tf();
  _lookTransform->SetRotation(Quat::Look(LastReflected));
  dolly->LookForwardTransformProvider = _lookTransform;
}

bool ReflectingSurface::IsLit() const { return Time::Now() - _lastReflectedAt <= LitWindow; }

void ReflectingSurface::OnFrame() {
  if (_lookTransform && !IsLit()) std::exchange(_lookTransform, nullptr)->Object().Destroy();
}

void ReflectingSurface::Describe(Fields& f) {
  f("reflectHorizontal", _reflectHorizontal);
  f("reflectFromCenter", _reflectFromCenter);
}
