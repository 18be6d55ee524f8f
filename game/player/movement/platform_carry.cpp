#include "game/player/movement/platform_carry.hpp"

#include "engine/physics/character_controller.hpp"
#include "game/props/moving_platform.hpp"

namespace {
constexpr float LeastGroundNormal = 0.5f, ProbeHeight = 0.2f;
}

void PlatformCarry::Touch(Ref<MovingPlatform> platform, Vec3 normal) {
  if (!platform && normal.Y > LeastGroundNormal) _otherGroundHit = true;
  if (!_platform) _platform = platform;
}

Vec3 PlatformCarry::Carry(CharacterController& walker) {
  Finally nextFrame{[&] { _platform = nullptr; }};
  const Vec3 feet = walker.Tf().Position();
  if (_platform) {
    _carrier = _platform;
    _carrierFrames = CarryGraceFrames;
  } else if (_carrier && (_otherGroundHit || (--_carrierFrames < 0 && !StandsOver(*_carrier, feet)))) {
    _carrier = nullptr;
  }
  _otherGroundHit = false;

  if (!_carrier) return _pendingCarry = {};
  _pendingCarry += _carrier->DeltaAt(feet + _pendingCarry);
  if (Length(_pendingCarry) < walker.MinMoveDistance()) return {};
  const Vec3 way = std::exchange(_pendingCarry, {});
  // Move({}) lifts him out of a platform that has risen into him already. He must not rise that far a second time.
  walker.Move({});
  const float lifted = std::clamp(walker.Tf().Position().Y - feet.Y, 0.f, std::max(way.Y, 0.f));
  walker.Move(way - Vec3::Up * lifted);
  return way;
}

bool PlatformCarry::StandsOver(const MovingPlatform& carrier, Vec3 feet) const {
  bool isBelow = false;
  carrier.Object().Walk([&](SceneObject& part) {
    if (!part.ActiveInTree()) return;
    for (Component* component : part.Components())
      if (auto* collider = As<Collider>(component); collider && !isBelow && !collider->IsTrigger())
        isBelow = collider->Ray(feet + Vec3::Up * ProbeHeight, -Vec3::Up, ProbeHeight + CarryProbeDepth).has_value();
  });
  return isBelow;
}
