#include "game/enemies/bosses/medusa/medusa_aim.hpp"

#include "engine/math/damping.hpp"
#include "engine/scene/scene_object.hpp"

namespace {
constexpr float OnsetSeconds = 0.5f;
constexpr float HeightOverFeet = 0.5f, FollowingSpeed = 5;  // metres, metres a second
}  // namespace

void MedusaAim::Begin(Ref<SceneObject> target) {
  if (target) Point->SetPosition(target->Tf().Position());
}

void MedusaAim::Follow(const SceneObject& target) {
  const float seconds = float(Time::Delta());
  Rig->Weight = Clamp01(SmoothDamp(Rig->Weight, 1.f, _weightVelocity, OnsetSeconds, seconds));
  const Vec3 goal = target.Tf().Position() + Vec3::Up * HeightOverFeet;
  Point->SetPosition(MoveTowards(Point->Position(), goal, FollowingSpeed * seconds));
}

void MedusaAim::End() {
  _weightVelocity = 0;
  Rig->Weight = 0;
}
