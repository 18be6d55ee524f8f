// A cloud of particles that one object gives off: coins, sparks, smoke, and screams that hurt whom they touch.
//
// It works the same without a window and out of sight, since money and damage hang on it. It moves its particles in
// Phase::Cameras, then tells of hits, then lets others move them; never while its clock stands still.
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
  Local,      // with its own alone
};

struct ParticleMain {
  float Duration = 5;  // of a round, in seconds
  bool Loop = true;
  bool PlayOnWake = true;
  ParticleCurve StartDelay = 0, StartLifetime = 1;  // in seconds
  ParticleCurve StartSpeed = 1, StartSize = 0.1f;
  Vec3 Proportions = Vec3::One;               // of the size
  ParticleCurve StartRotation = 0, Spin = 0;  // in degrees, and degrees a second
  bool Tumbles = false;                       // they start turned in any way, and spin about all axes
  ParticleColor StartColor;
  float Gravity = 0;  // times that of the world
  float Drag = 0;     // the share of their speed that they lose in a second, at first
  ParticleSpace Space = ParticleSpace::Local;
  ParticleScaling Scaling = ParticleScaling::Hierarchy;
  float SimulationSpeed = 1;
  bool UnscaledTime = false;  // it goes on while the game is paused
  int MaxParticles = 1000;    // a full system drops new ones
  void Describe(Fields& f);
};

struct ParticleCollision {
  LayerMask Layers = Layers::DefaultQuery;
  float Radius = 0;        // how far from the surface they stop, in metres
  float Bounce = 0.5f;     // the share of the speed that is left, against the surface
  float Friction = 0.2f;   // the share that is lost along it
  float LifetimeLoss = 0;  // the share of the lifetime that a hit costs; 1: it ends them
  void Describe(Fields& f);
};

// What is set here is not left to the settings.
struct EmitOptions {
  std::optional<Vec3> Position, Velocity, Size, Rotation;  // as in Particle
  std::optional<Color> Tint;
  std::optional<float> Lifetime;
  std::optional<uint32_t> Seed;
  bool ApplyShape = false;  // spreads them round the position as the shape would round its own
};

class ParticleSystem : public Component {
 public:
  ParticleMain Main;
  ParticleEmission Emission;
  ParticleShape Shape;
  std::optional<ParticleColor> ColorOverLifetime;  // times the colour at birth
  std::optional<ParticleCurve> SizeOverLifetime;   // times the size at birth
  std::optional<ParticleCollision> Collision;      // costs a ray for each particle and step

  // These mean the systems on the objects below too, unless told otherwise. What is inactive doesn't play.
  void Play(bool withChildren = true);   // from the start of a round; no change while it emits
  void Stop(bool withChildren = true);   // emits no more; what is there lives on
  void Clear(bool withChildren = true);  // removes what is there

  // At once. Returns how many there was room for; the new ones are the last of Live().
  int Emit(int count, const EmitOptions& options = {});

  // Lets so much time pass now, in even steps of which nobody hears: to show at once what has long been there. A
  // restart clears and begins a round.
  void Simulate(float seconds, bool withChildren = true, bool restart = true);

  bool IsEmitting() const { return _clock.Runs(); }
  int Count() const { return int(_live.size()); }
  std::span<Particle> Live() { return _live; }  // from the oldest to the newest; until the next call

  // Particles that met something in this step, object by object.
  Event<SceneObject&, std::span<const ParticleHit>> Hit;
  // For whoever moves or ends particles, after each step of so many seconds.
  Event<ParticleSystem&, float> Stepped;

  Mat4 ToWorld() const;                            // from the object's space, as its scaling says
  Color32 TintOf(const Particle& particle) const;  // as they are now
  Vec3 SizeOf(const Particle& particle) const;     // in the world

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
  Vec3 _gravity, _objectVelocity;  // of this step: in its space, and the object's own way in a second
};
