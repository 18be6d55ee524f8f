/*
 * Moves a wisp through its phases and keeps its particle body in step. The owner starts a phase
 * with Appear, DiveAt, ReturnHome or Leave, and then calls Fly in each frame with the hero's feet
 * and the elapsed time. The orbit's clock and angle advance during dives and returns too, so the
 * way home leads to a moving point. A finished dive stays in its phase, and Fly keeps returning
 * true, until the owner starts another one.
 */
#include "game/mechanics/powers/sleep/death_wisp.hpp"

#include "engine/core/random.hpp"
#include "engine/math/noise.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/physics/physics.hpp"
#include "engine/scene/clone.hpp"

void WispFlight::Describe(Fields& f) {
  f("orbitHeight", OrbitHeight);
  f("orbitRadius", OrbitRadius);
  f("orbitRadiusWander", OrbitRadiusWander);
  f("orbitHeightWander", OrbitHeightWander);
  f("orbitDrift", OrbitDrift);
  f("orbitSpeed", OrbitSpeed);
  f("orbitSpeedWander", OrbitSpeedWander);
  f("wanderRate", WanderRate);
  f("ceilingProbeFrom", CeilingProbeFrom);
  f("ceilingGap", CeilingGap);
  f("minOrbitHeight", MinOrbitHeight);
  f("ceilingCheckInterval", CeilingCheckInterval);
  f("diveSpeed", DiveSpeed);
  f("minDiveTime", MinDiveTime);
  f("maxDiveTime", MaxDiveTime);
  f("returnSpeed", ReturnSpeed);
  f("minReturnTime", MinReturnTime);
  f("maxReturnTime", MaxReturnTime);
  f("returnArc", ReturnArc);
  f("wispFadeTime", WispFadeTime);
  f("teleportJump", TeleportJump);
  f("fullTrailDistance", FullTrailDistance);
}

// If it is too late to arrive `lead` seconds before the blow, the dive takes MinDiveTime, or half of the time until the
// blow if that is shorter.
float WispFlight::DiveTime(float distance, float timeToBlow, float lead) const {
  const float shortest = std::min(MinDiveTime, std::max(timeToBlow, 0.f) / 2);
  // With the default numbers, 4 m take 0.25 s. A blow in 0.3 s with a lead of 0.1 s shortens that
  // to 0.2 s, and a blow in 0.12 s with the same lead gives 0.06 s, half of what is left.
  return std::min(CruiseTime(distance), std::max(timeToBlow - lead, shortest));
}

float WispFlight::Wander(float seed, int channel, float clock) const {
  constexpr float ChannelGap = 7.31f, Stretch = 2.5f;  // Stretch, since noise seldom comes near 0 or 1
  // Each channel reads its own row of the noise, so speed (0), radius (1), height (2) and drift (3
  // and 4) don't sway in step.
  const float noise = PerlinNoise(seed + ChannelGap * float(channel), WanderRate * clock);
  // A noise of 0.7 becomes 0.5, and one of 0.1 or less becomes -1.
  return std::clamp((noise - 0.5f) * Stretch, -1.f, 1.f);
}

Vec3 WispFlight::OrbitPoint(Vec3 feet, float angle, float clock, float seed, float heightCap) const {
  const float radius = OrbitRadius * (1 + OrbitRadiusWander * Wander(seed, 1, clock));
  // The cap comes after the wander, so that the wander can't lift the wisp into the ceiling.
  const float height = std::min(OrbitHeight + OrbitHeightWander * Wander(seed, 2, clock), heightCap);
  const Vec3 drift = Vec3{Wander(seed, 3, clock), 0, Wander(seed, 4, clock)} * OrbitDrift;
  return feet + drift + Vec3{std::cos(angle) * radius, height, std::sin(angle) * radius};
}

float WispFlight::HeightCapUnder(Vec3 feet, LayerMask ceiling) const {
  // The ray ends where a ceiling would stop mattering: at the highest orbit plus the gap, 3.05 m
  // above the feet by default.
  const float reach = CeilingGap + OrbitHeight + OrbitHeightWander - CeilingProbeFrom;
  const auto met = Physics::Ray(feet + Vec3::Up * CeilingProbeFrom, Vec3::Up, reach, ceiling, Triggers::Ignore);
  // A ceiling at 2.5 m gives a cap of 2.2 m. One at 2 m would give 1.7 m, which is raised to
  // MinOrbitHeight. If nothing is met, there is no cap.
  return met ? std::max(met->Point.Y - feet.Y - CeilingGap, MinOrbitHeight) : Infinity;
}

float DeathWisp::EarliestArrivalAt(Vec3 point) const {
  if (_phase != WispPhase::Diving) return _flight.CruiseTime(Distance(_position, point));
  // A dive isn't broken off, so its remaining time is added, and the next flight is measured from
  // its target.
  return std::max(_duration - _flown, 0.f) + _flight.CruiseTime(Distance(_target, point));
}

void DeathWisp::Appear(Vec3 feet) {
  _seed = Random::Float(0, 100);
  _angle = Random::Float(0, 2 * Pi);
  _clock = 0;
  _feet = feet;
  // The check needs the new feet and clock, and Home() in the next line needs the cap that it
  // finds.
  CheckCeiling();
  _position = Home();
  _phase = WispPhase::Circling;
  // A body left over from Leave() is used again; after Dismiss() there is none, and a new one is
  // cloned.
  if (!_body) Embody();
  ScaleTrail(0);
  Reseat();
}

void DeathWisp::Embody() {
  if (!_template) return;
  _body = &Clone(_template->Root(), Place::At(_position));
  _systems = _body->FindAllBelow<ParticleSystem>(true);
  _core = SystemNamed(CoreName);
  _trail = SystemNamed(TrailName);
  // The full rate is saved before ScaleTrail first changes it, since each scaling starts from this
  // value and not from the last result.
  if (_trail) _trailRate = _trail->Emission.RateOverDistance;
}

Ref<ParticleSystem> DeathWisp::SystemNamed(Name name) const {
  const auto found =
      std::ranges::find_if(_systems, [&](const auto& system) { return Name(system->Object().Name) == name; });
  return found == _systems.end() ? nullptr : *found;
}

// Moves the body without drawing a trail to its new place.
void DeathWisp::Reseat() const {
  if (!_body) return;
  _body->SetActive(false);
  _body->Tf().SetPosition(_position);
  _body->SetActive(true);
  for (const auto system : _systems) {
    if (!system) continue;
    // Old particles are dropped, and systems that Leave() stopped play again.
    system->Clear(false);
    system->Play(false);
  }
}

void DeathWisp::CheckCeiling() {
  _nextCeilingCheck = _clock + _flight.CeilingCheckInterval;
  _heightCap = _flight.HeightCapUnder(_feet, _ceiling);
}

void DeathWisp::ScaleTrail(float distance) const {
  if (!_trail) return;
  _trail->Emission.RateOverDistance = _trailRate;
  // A flight of 16 m gets half of the rate by default, and so as many particles as one of 8 m.
  if (distance > _flight.FullTrailDistance) _trail->Emission.RateOverDistance *= _flight.FullTrailDistance / distance;
}

void DeathWisp::BeginFlight(WispPhase phase, Vec3 target, float duration) {
  ScaleTrail(Distance(_position, target));
  _phase = phase;
  _from = _position;
  _target = target;
  _flown = 0;
  _duration = duration;
}

void DeathWisp::DiveAt(Vec3 target, float duration) { BeginFlight(WispPhase::Diving, target, duration); }

void DeathWisp::ReturnHome() {
  const Vec3 home = Home();
  BeginFlight(WispPhase::Returning, home, _flight.ReturnTime(Distance(_position, home)));
}

void DeathWisp::Leave() {
  // The body stays active while Fade counts down, so that the particles already in the air can die
  // out.
  _phase = WispPhase::Leaving;
  _fadeLeft = _flight.WispFadeTime;
  for (const auto system : _systems)
    if (system) system->Stop(false);
}

bool DeathWisp::Fly(Vec3 feet, float seconds) {
  if (_phase == WispPhase::Gone) return false;
  // This must be compared before _feet is overwritten.
  const bool hasJumped = Distance(feet, _feet) > _flight.TeleportJump;
  _feet = feet;
  MoveOrbit(seconds, hasJumped);

  bool hasArrived = false;
  if (_phase == WispPhase::Leaving) {
    Fade(seconds);
  } else if (_phase == WispPhase::Diving) {
    // A dive goes on even if the hero was teleported, since its path doesn't depend on his feet. A
    // circling or returning wisp is put straight into its orbit instead.
    hasArrived = Dive(seconds);
  } else if (hasJumped) {
    _phase = WispPhase::Circling;
    _position = Home();
    Reseat();
  } else if (_phase == WispPhase::Returning) {
    Return(seconds);
  } else {
    _position = Home();
  }
  if (_body) _body->Tf().SetPosition(_position);
  return hasArrived;
}

void DeathWisp::MoveOrbit(float seconds, bool hasJumped) {
  _clock += seconds;
  // After a jump the old cap belongs to another place, so the check doesn't wait for its interval.
  if (hasJumped || _nextCeilingCheck <= _clock) CheckCeiling();
  const float speed = _flight.OrbitSpeed * (1 + _flight.OrbitSpeedWander * _flight.Wander(_seed, 0, _clock));
  _angle = std::fmod(_angle + ToRadians(speed) * seconds, 2 * Pi);
}

float DeathWisp::PassOn(float seconds) {
  _flown += seconds;
  // A flight without duration is over at once, which also avoids a division by zero.
  return _duration > 0 ? Clamp01(_flown / _duration) : 1;
}

bool DeathWisp::Dive(float seconds) {
  const float left = 1 - PassOn(seconds);  // it starts fast
  // Half of the time covers three quarters of the way. _target is read anew in each frame, so
  // Aim() can bend the path.
  _position = Lerp(_from, _target, 1 - left * left);
  return left <= 0;
}

void DeathWisp::Return(float seconds) {
  const float share = PassOn(seconds), smooth = share * share * (3 - 2 * share);
  // Home() is computed again in each frame, as the hero walks and the orbit turns. The arc is zero
  // at both ends, so the wisp passes into its orbit without a jolt.
  _position = Lerp(_from, Home(), smooth) + Vec3::Up * (_flight.ReturnArc * std::sin(share * Pi));
  if (share < 1) return;
  _phase = WispPhase::Circling;
  ScaleTrail(0);
}

void DeathWisp::Fade(float seconds) {
  _fadeLeft -= seconds;
  if (_fadeLeft > 0) return;
  _phase = WispPhase::Gone;
  if (_body) _body->SetActive(false);
}

void DeathWisp::Burst(Vec3 at, int core, int trail) const {
  auto emit = [&](const Ref<ParticleSystem>& system, int count) {
    if (!system) return;
    // A system that simulates in local space needs the world point in its own coordinates.
    const Vec3 place = system->Main.Space == ParticleSpace::Local ? system->Tf().ToLocal(at) : at;
    system->Emit(count, {.Position = place, .ApplyShape = true});
  };
  emit(_core, core);
  emit(_trail, trail);
}

void DeathWisp::Dismiss() {
  if (IsFlying()) Leave();
  // A wisp that was flying or already leaving gets the rest of its fade before the body is
  // destroyed; one that is gone loses it at once.
  if (_body) _body->Destroy(_phase == WispPhase::Leaving ? _fadeLeft : 0);
  _body = nullptr;
  _phase = WispPhase::Gone;
}
