/*
 * Throws a ring of projectiles from one point and keeps track of those in the air. For each
 * feather, Throw picks a yaw and a height, lets Aim probe the ground ahead and Velocity turn the
 * drop into a launch, then clones, arms and shoots it. Tick must keep running to enforce the
 * longest flight, and Drop ends whatever still flies.
 */
#include "game/mechanics/powers/titan/feather_burst.hpp"

#include "engine/physics/physics.hpp"
#include "engine/scene/clone.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

void BurstFeathers::Describe(Fields& f) {
  f("featherProjectile", Feather);
  f("featherCount", Count);
  f("burstHeight", Height);
  f("featherSpeed", Speed);
  f("featherRange", Range);
  f("featherGravityScale", GravityScale);
  f("featherJitter", Jitter);
  f("featherMaxFlight", MaxFlight);
  f("featherMaxDrop", MaxDrop);
  f("groundProbeLift", ProbeLift);
}

// Solves the fall for the vertical speed, taking Range / speed as the flight time. At speed 20,
// range 8 and no gravity, a drop of 1 takes 0.4 s and needs -2.5; the horizontal part is then
// about 19.84, so the total stays 20. The clamp forbids upward throws and keeps the root real.
Vec3 BurstFeathers::Velocity(float speed, Vec3 direction, float drop) const {
  const float seconds = Range / speed, gravity = Physics::Gravity().Y * GravityScale;
  const float rise = (-0.5f * gravity * seconds * seconds - std::max(drop, 0.f)) / seconds;
  const float vertical = std::clamp(rise, -speed, 0.f);
  return Normalized(Flat(direction)) * std::sqrt(speed * speed - vertical * vertical) + Vec3::Up * vertical;
}

Vec3 BurstFeathers::Aim(const Player& hero, Vec3 from, Vec3 direction, float castRadius) const {
  // The probe starts above the landing point, so it also finds ground somewhat higher than the
  // start; such ground gives a drop of 0.
  const Vec3 above = from + Normalized(Flat(direction)) * Range + Vec3::Up * ProbeLift;
  const auto ground =
      Physics::Ray(above, -Vec3::Up, ProbeLift + 2 * MaxDrop, hero.Attacker().EnvironmentLayers(), Triggers::Ignore);
  // The cast radius is taken off because the feather's edge touches down before its centre.
  // Without ground, the middle of the start heights serves as the drop.
  const float drop =
      ground ? std::clamp(from.Y - ground->Point.Y - castRadius, 0.f, MaxDrop) : Height.Middle() - castRadius;
  return Velocity(Speed.GetRandom(), direction, drop);
}

void FeatherBurst::Throw(const Player& hero, const Projectile& model, Vec3 from, FunctionRef<void(Projectile&)> arm) {
  if (_flight.Count < 1) return;
  // Twelve feathers stand 30 degrees apart, and a jitter of 10 each way leaves gaps of 10 to 50.
  const float step = 360 / float(_flight.Count), start = Random::Float(0, step);
  for (int i = 0; i < _flight.Count; ++i) {
    const float yaw = start + step * float(i) + Random::Float(-_flight.Jitter, _flight.Jitter);
    const Vec3 at = from + Vec3::Up * _flight.Height.GetRandom();
    const Vec3 velocity = _flight.Aim(hero, at, Quat::AngleAxis(yaw, Vec3::Up) * Vec3::Forward, model.CastRadius());
    Projectile& feather = Clone(model, Place::At(at, Quat::Look(velocity)));
    feather.AlignArrowheadTo(at);
    feather.GravityScale = _flight.GravityScale;
    // Runs before Shoot, so the caller's setup is in place when the feather leaves.
    arm(feather);
    feather.Shoot(velocity);
    _flying.push_back(&feather);
  }
}

void FeatherBurst::Tick() {
  std::erase_if(_flying, [&](const Ref<Projectile>& feather) {
    // Feathers that have landed are only forgotten, not destroyed.
    if (!Flies(feather)) return true;
    if (feather->FlightTime() < _flight.MaxFlight) return false;
    feather->Object().Destroy();
    return true;
  });
}

void FeatherBurst::Drop() {
  for (const Ref<Projectile>& feather : _flying)
    if (Flies(feather)) feather->Object().Destroy();
  _flying.clear();
}
