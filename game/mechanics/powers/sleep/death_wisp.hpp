// The wisp of Death: it circles above the hero's head, dives at a target and comes back.
#pragma once
#include "engine/assets/template.hpp"
#include "engine/particles/particle_curve.hpp"
#include "engine/scene/layers.hpp"

class ParticleSystem;

struct WispFlight {  // distances in metres, times in seconds
  float OrbitHeight = 2.6f, OrbitRadius = 0.75f;
  float OrbitRadiusWander = 0.3f, OrbitHeightWander = 0.15f, OrbitDrift = 0.12f;  // the first: a share of OrbitRadius
  float OrbitSpeed = 150, OrbitSpeedWander = 0.6f;                                // degrees a second; a share of it
  float WanderRate = 0.4f;
  float CeilingProbeFrom = 1.2f, CeilingGap = 0.3f, MinOrbitHeight = 1.9f, CeilingCheckInterval = 0.25f;
  float DiveSpeed = 16, MinDiveTime = 0.1f, MaxDiveTime = 0.3f;
  float ReturnSpeed = 5, MinReturnTime = 0.35f, MaxReturnTime = 1, ReturnArc = 0.3f;
  float WispFadeTime = 3;
  float TeleportJump = 5;       // a hero who moves this far in a frame was teleported
  float FullTrailDistance = 8;  // a longer flight emits as many trail particles as one of this length

  float CruiseTime(float distance) const { return std::clamp(distance / DiveSpeed, MinDiveTime, MaxDiveTime); }
  float DiveTime(float distance, float timeToBlow, float lead) const;  // to arrive at least `lead` s before the blow
  float ReturnTime(float distance) const { return std::clamp(distance / ReturnSpeed, MinReturnTime, MaxReturnTime); }
  float Wander(float seed, int channel, float clock) const;  // smooth noise from -1 to 1
  Vec3 OrbitPoint(Vec3 feet, float angle, float clock, float seed, float heightCap) const;
  float HeightCapUnder(Vec3 feet, LayerMask ceiling) const;
  void Describe(Fields& f);
};

enum class WispPhase { Gone, Circling, Diving, Returning, Leaving };

// A member of the power's tracker, which moves it in each frame after the animation. `body` may be null.
class DeathWisp {
 public:
  static constexpr Name CoreName = "core", TrailName = "black-trail";

  DeathWisp(const WispFlight& flight, Ptr<Template> body, LayerMask ceiling)
      : _flight(flight), _template(std::move(body)), _ceiling(ceiling) {}

  WispPhase Phase() const { return _phase; }
  bool IsFlying() const { return _phase != WispPhase::Gone && _phase != WispPhase::Leaving; }
  Vec3 Position() const { return _position; }
  float EarliestArrivalAt(Vec3 point) const;  // in seconds from now; a dive that has begun ends first

  void Appear(Vec3 feet);
  void DiveAt(Vec3 target, float duration);
  void Aim(Vec3 target) { _target = target; }  // during a dive: the target may run
  void ReturnHome();
  void Leave();
  bool Fly(Vec3 feet, float seconds);  // true when a dive has ended
  void Burst(Vec3 at, int core, int trail) const;
  void Dismiss();  // like Leave(), and then destroys the body

 private:
  void Embody();
  void Reseat() const;
  void CheckCeiling();
  void BeginFlight(WispPhase phase, Vec3 target, float duration);
  void ScaleTrail(float distance) const;
  void MoveOrbit(float seconds, bool hasJumped);
  float PassOn(float seconds);  // returns the share of the flight that is over
  bool Dive(float seconds);
  void Return(float seconds);
  void Fade(float seconds);
  Vec3 Home() const { return _flight.OrbitPoint(_feet, _angle, _clock, _seed, _heightCap); }
  Ref<ParticleSystem> SystemNamed(Name name) const;

  const WispFlight& _flight;
  Ptr<Template> _template;
  LayerMask _ceiling;

  WispPhase _phase = WispPhase::Gone;
  Vec3 _position, _from, _target, _feet;
  float _flown = 0, _duration = 0, _fadeLeft = 0;
  float _angle = 0, _clock = 0, _seed = 0, _heightCap = Infinity, _nextCeilingCheck = 0;

  Ref<SceneObject> _body;
  std::vector<Ref<ParticleSystem>> _systems;
  Ref<ParticleSystem> _core, _trail;
  ParticleCurve _trailRate;
};
