#include "game/player/movement/aim_reticle.hpp"

#include "engine/camera/camera.hpp"
#include "engine/physics/physics.hpp"

namespace {
// Returns the point of a surface that is seen at the given point's place on the screen, or the given point if nothing
// is there.
Vec3 SeenAt(Vec3 point, LayerMask layers) {
  const auto camera = Camera::Main();
  if (!camera) return point;
  const Vec3 pixel = camera->ToScreen(point);
  const Ray ray = camera->ScreenRay({pixel.X, pixel.Y});
  const auto hit = Physics::Ray(ray.Origin, ray.Direction, Infinity, layers, Triggers::Ignore);
  return hit ? hit->Point : point;
}
}  // namespace

void AimReticle::Show(bool byMouse) {
  _mouseAim = byMouse;
  _disableReticleAt = Time::Now() + Lifetime;
  if (_mark) _mark->SetActive(true);
}

void AimReticle::AimStick(Vec2 stick) {
  Show(false);
  const auto camera = Camera::Main();
  if (!camera) return;
  const Vec3 way =
      Normalized(Flat(camera->Tf().Forward())) * stick.Y + Normalized(Flat(camera->Tf().Right())) * stick.X;
  _reticleLocalPosition = ClampLength(_reticleLocalPosition + way * (float(Time::Delta()) * StickSpeed), MaxDistance);
}

void AimReticle::AimMouse(Vec3 worldPosition, Vec3 aimLookDirection) {
  Show(true);
  if (!_mark) return;
  const Vec3 way = worldPosition - _hero.Position();
  if (const float distance = Length(way); distance > MaxDistance)
    worldPosition = SeenAt(_hero.Position() + Flat(way) * (MaxDistance / distance), Layers::Mask({"Default"}));
  _mark->Tf().SetPosition(worldPosition);
  _mouseAimLookDirection = aimLookDirection;
}

void AimReticle::Hide() {
  if (_mark) _mark->SetActive(false);
  _reticleLocalPosition = {};
}

std::optional<Vec3> AimReticle::Update() {
  if (!_mark) return std::nullopt;
  if (Time::Now() > _disableReticleAt) {
    Hide();
    return std::nullopt;
  }
  if (_mouseAim) return _mouseAimLookDirection;
  _mark->Tf().SetPosition(SeenAt(_hero.Position() + _reticleLocalPosition, Layers::DefaultQuery));
  return _reticleLocalPosition;
}
