/*
 * Animates a standard in two phases that share one clock, _since. Drop lifts it above the ground
 * point, turns it roughly towards the camera and activates it. OnFrame then runs Fall until the
 * drop time is over, when Land restarts the clock and Sway takes over. Drop sets clock, phase and
 * pose anew, so one object can be dropped repeatedly.
 */
#include "game/mechanics/powers/gladius/falling_standard.hpp"

#include "engine/camera/camera.hpp"
#include "engine/camera/impulse.hpp"
#include "engine/cloth/bone_cloth.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"

REGISTER_TYPE(FallingStandard);

namespace {
constexpr float MostTurn = 40;  // degrees away from the camera, so that the flag doesn't land edge-on to it

// A direction that is almost vertical, such as the view of a camera looking straight down, has no
// heading to normalise and gives the fallback.
Vec3 LevelOr(Vec3 direction, Vec3 fallback) {
  constexpr float Least = 1e-6f;
  return LengthSquared(Flat(direction)) > Least ? Normalized(Flat(direction)) : fallback;
}
}  // namespace

Vec3 FallingStandard::FrontRightOf(const Transform& view) {
  return LevelOr(LevelOr(view.Forward(), Vec3::Zero) + LevelOr(view.Right(), Vec3::Zero), Vec3::Forward);
}

void FallingStandard::Drop(Vec3 ground) {
  const Ref<Camera> camera = Camera::Main();
  _ground = ground;
  _since = Time::Now();
  _hasLanded = false;
  const Vec3 towardsView = camera ? LevelOr(-camera->Tf().Forward(), Vec3::Forward) : Vec3::Forward;
  _facing = Quat::Look(towardsView) * Quat::Euler(0, Random::Float(-MostTurn, MostTurn), 0);
  // The axis is level and at right angles to the front-right diagonal, so the pole tips along that
  // diagonal.
  _swayAxis = Cross(Vec3::Up, camera ? FrontRightOf(camera->Tf()) : Vec3::Forward);
  Tf().SetPose(_ground + Vec3::Up * _dropHeight, _facing);
  if (_wind) _wind->SetRotation(Quat::Look(camera ? LevelOr(camera->Tf().Right(), Vec3::Right) : Vec3::Right));
  Object().SetActive(true);
  // Comes after the new pose, so that the flag starts from there and not from where it last stood.
  for (const Ref<BoneCloth> flag : FindAllBelow<BoneCloth>()) flag->Reset();
}

void FallingStandard::OnFrame() {
  const float seconds = float(Time::Now() - _since);
  if (_hasLanded)
    Sway(seconds);
  else
    Fall(seconds);
}

void FallingStandard::Fall(float seconds) {
  // A drop time of 0 lands at once instead of dividing by zero.
  const float t = _dropTime > 0 ? Clamp01(seconds / _dropTime) : 1;
  // Speeds up like a falling body: from 5 metres, it is still 3.75 metres up after half the time.
  Tf().SetPosition(_ground + Vec3::Up * (_dropHeight * (1 - t * t)));
  if (t >= 1) Land();
}

void FallingStandard::Land() {
  _hasLanded = true;
  _since = Time::Now();
  MinotaurMechanicFx::PlaySfx(_landingSfx, _ground, _landingVolume);
  MinotaurMechanicFx::SpawnVfx(_landingDust, {_ground}, _landingDustLifetime);
  if (const auto shake = Find<ImpulseSource>()) shake->Fire();
}

float FallingStandard::SwayAt(float seconds) const {
  // Also catches a sway time of 0, before the division below.
  if (seconds <= 0 || seconds >= _swayTime) return 0;
  const float t = seconds / _swayTime, left = 1 - t;
  // With 12 degrees and 2 swings, the first peak comes near t = 0.125, where 0.875 squared leaves
  // about 9.2 degrees.
  return left * left * _swayAngle * std::sin(t * _swaySwings * 2 * Pi);
}

void FallingStandard::Describe(Fields& f) {
  f("dropHeight", _dropHeight);
  f("dropTime", _dropTime);
  f("swayAngle", _swayAngle);
  f("swayTime", _swayTime);
  f("swaySwings", _swaySwings);
  f("landingSfx", _landingSfx);
  f("landingVolume", _landingVolume);
  f("landingDust", _landingDust);
  f("landingDustLifetime", _landingDustLifetime);
  f("wind", _wind);
}
