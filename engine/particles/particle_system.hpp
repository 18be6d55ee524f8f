// A cloud of particles that one object gives off: coins, sparks, smoke, and screams that hurt whom they touch.
//
// It works the same without a window and out of sight, since money and damage depend on it. In Phase::Cameras it moves
// its particles, then raises Hit, then Stepped; never while its clock stands still.
#pragma once
#include <optional>
#include <span>

#include "engine/core/event.hpp"
#include "engine/particles/particle.hpp"
#include "engine/particles/particle_color.hpp"
#include "engine/particles/particle_emission.hpp"
#include "engine/particles/particle_shape.hpp"
#include "engine/scene/layers.hpp"

enum class ParticleSpace : uint8_t {
  Local,  // they move with the object
  World,
};
enum class ParticleScaling : uint8_t {
  Hierarchy,  // with the object's scale in the world
  Local,      // with the object's own scale only
};

struct ParticleMain {
  float Duration = 5;  // of a round, in seconds
  bool Loop = true;
  bool PlayOnWake = true;
  ParticleCurve StartDelay = 0, StartLifetime = 1;  // in seconds
  ParticleCurve StartSpeed = 1, StartSize = 0.1f;
  Vec3 Proportions = Vec3::One;               // factors of the size along x, y and z
  ParticleCurve StartRotation = 0, Spin = 0;  // in degrees, and degrees a second
  bool Tumbles = false;                       // they start with a random rotation, and spin about all axes
  ParticleColor StartColor;
  float Gravity = 0;  // times the gravity of the world
  float Drag = 0;     // about exp(-Drag) of their speed is left after a second
  ParticleSpace Space = ParticleSpace::Local;
  ParticleScaling Scaling = ParticleScaling::Hierarchy;
  float SimulationSpeed = 1;
  bool UnscaledTime = false;  // it goes on while the game is paused
  int MaxParticles = 1000;    // a full system drops new ones
  void Describe(Fields& f);
};

struct ParticleCollision {
  LayerMask Layers = Layers::DefaultQuery;
  float Radius = 0;        // how far from the surface they bounce off, in metres
  float Bounce = 0.5f;     // the share of the speed towards the surface that is reflected
  float Friction = 0.2f;   // the share of the speed along the surface that is lost
  float LifetimeLoss = 0;  // the share of the lifetime that a hit costs; 1: it ends them
  void Describe(Fields& f);
};

// What is set here replaces the system's settings.
struct EmitOptions {
  std::optional<Vec3> Position, Velocity, Size, Rotation;  // as in Particle
  std::optional<Color> Tint;
  std::optional<float> Lifetime;
  std::optional<uint32_t> Seed;
  bool ApplyShape = false;  // spreads the particles around Position as the shape does around the object
};

class ParticleSystem : public Component {
 public:
  ParticleMain Main;
  ParticleEmission Emission;
  ParticleShape Shape;
  std::optional<ParticleColor> ColorOverLifetime;  // times the colour at birth
  std::optional<ParticleCurve> SizeOverLifetime;   // times the size at birth
  std::optional<ParticleCollision> Collision;      // costs one raycast for each particle and step

  // By default these also apply to the systems on the objects below. An inactive system doesn't play.
  void Play(bool withChildren = true);   // begins a round, unless the system is already emitting
  void Stop(bool withChildren = true);   // emits no more; the particles live on
  void Clear(bool withChildren = true);  // removes the particles

  // Adds particles at once, as far as there is room. Returns how many; they are the last ones in Live().
  int Emit(int count, const EmitOptions& options = {});

  // Advances by this many seconds at once, without events, to show an effect as if it had been playing for long. A
  // restart first removes all particles and begins a new round.
  void Simulate(float seconds, bool withChildren = true, bool restart = true);

  bool IsEmitting() const { return _clock.Runs(); }
  int Count() const { return int(_live.size()); }
  std::span<Particle> Live() { return _live; }  // oldest first; valid until particles are added or removed

  // Raised after a step for each object that particles hit, with all hits on that object.
  Event<SceneObject&, std::span<const ParticleHit>> Hit;
  // Raised after each step that leaves particles, with its length in seconds. Handlers may move and end them.
  Event<ParticleSystem&, float> Stepped;

  Mat4 ToWorld() const;                            // from the object's space, with the scale that Main.Scaling selects
  Color32 TintOf(const Particle& particle) const;  // the particle's present colour
  Vec3 SizeOf(const Particle& particle) const;     // its present size in the world

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  friend class ParticleSystems;
  struct Found {
    Ref<SceneObject> Object;
    ParticleHit Hit;
  };
  void Each(bool withChildren, FunctionRef<void(ParticleSystem&)> what);
  void Start();
  void Step(float seconds);
  void Move(Particle& particle, float seconds);
  void Collide(Particle& particle, Vec3& to, Vec3& velocity);
  bool Add(const EmitOptions& options, float ago);
  std::optional<ParticleStart> DrawStart(QuickRandom& random);
  void TellHits();
  Vec3 Scale() const;

  std::vector<Particle> _live;
  std::vector<Found> _hits;
  EmissionClock _clock;
  QuickRandom _random{0};
  ParticleStarts _starts;
  std::optional<Vec3> _lastPlace;  // at the end of the last step
  Vec3 _gravity, _objectVelocity;  // of this step: gravity in the space of the particles, and the object's velocity
};
