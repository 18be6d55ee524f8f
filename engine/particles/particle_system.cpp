/*
 * Runs the life of one system's particles: birth, motion, collision and end. Step moves the living
 * ones, drops those whose age has reached 1, and then lets the emission clock call Add for new
 * ones. Positions and velocities are kept in the space that Main.Space selects, so DrawStart,
 * Collide and SizeOf convert where the two spaces differ. Collide only collects hits; TellHits
 * raises the events later, when no loop over the particles is under way.
 */
#include "engine/particles/particle_system.hpp"

#include "engine/data/types.hpp"
#include "engine/particles/particle_systems.hpp"
#include "engine/physics/physics.hpp"

REGISTER_TYPE(ParticleSystem);

void ParticleMain::Describe(Fields& f) {
  f("duration", Duration);
  f("loop", Loop);
  f("playOnWake", PlayOnWake);
  f("startDelay", StartDelay);
  f("startLifetime", StartLifetime);
  f("startSpeed", StartSpeed);
  f("startSize", StartSize);
  f("proportions", Proportions);
  f("startRotation", StartRotation);
  f("spin", Spin);
  f("tumbles", Tumbles);
  f("startColor", StartColor);
  f("gravity", Gravity);
  f("drag", Drag);
  f("space", Space);
  f("scaling", Scaling);
  f("simulationSpeed", SimulationSpeed);
  f("unscaledTime", UnscaledTime);
  f("maxParticles", MaxParticles);
}

void ParticleCollision::Describe(Fields& f) {
  f("layers", Layers);
  f("radius", Radius);
  f("bounce", Bounce);
  f("friction", Friction);
  f("lifetimeLoss", LifetimeLoss);
}

void ParticleSystem::Describe(Fields& f) {
  f("main", Main);
  f("emission", Emission);
  f("shape", Shape);
  f("colorOverLifetime", ColorOverLifetime);
  f("sizeOverLifetime", SizeOverLifetime);
  f("collision", Collision);
}

void ParticleSystem::OnEnabled() {
  // The seed is a serial number, so systems enabled in the same order draw the same numbers in
  // each run.
  _random = QuickRandom(ParticleSystems::Add(*this));
  if (Main.PlayOnWake) Start();
}

void ParticleSystem::OnDisabled() {
  ParticleSystems::Remove(*this);
  _clock.Stop();
  _live.clear();
  _lastPlace.reset();
}

void ParticleSystem::Each(bool withChildren, FunctionRef<void(ParticleSystem&)> what) {
  if (!withChildren) {
    what(*this);
    return;
  }
  for (auto& system : FindAllBelow<ParticleSystem>()) what(*system);
}

void ParticleSystem::Start() {
  _clock.Start(Main.StartDelay.At(0, _random.Share()));
  // Otherwise a jump made while the system stood still would count as speed in the next step.
  _lastPlace.reset();
}

void ParticleSystem::Play(bool withChildren) {
  Each(withChildren, [](ParticleSystem& system) {
    if (system.Running() && !system.IsEmitting()) system.Start();
  });
}
void ParticleSystem::Stop(bool withChildren) {
  Each(withChildren, [](ParticleSystem& system) { system._clock.Stop(); });
}
void ParticleSystem::Clear(bool withChildren) {
  Each(withChildren, [](ParticleSystem& system) { system._live.clear(); });
}

int ParticleSystem::Emit(int count, const EmitOptions& options) {
  // Stops at the first particle that can't be added, because the system is full or its surface has
  // no mesh.
  int emitted = 0;
  while (emitted < count && Running() && Add(options, 0)) ++emitted;
  return emitted;
}

void ParticleSystem::Simulate(float seconds, bool withChildren, bool restart) {
  Each(withChildren, [&](ParticleSystem& system) {
    if (!system.Running()) return;
    if (restart) {
      system._live.clear();
      system.Start();
    }
    constexpr float Longest = Time::FixedStep;
    // Long spans are cut into short steps, so that curves and collisions come out much as in play:
    // with steps of 0.02, 0.05 seconds become 0.02, 0.02 and 0.01. A rest too small to matter is
    // left out, since Step divides by its length.
    for (float left = seconds; left > 1e-5f; left -= Longest) system.Step(std::min(left, Longest));
    // Hits left here would be raised as events after the next ordinary step.
    system._hits.clear();
  });
}

Mat4 ParticleSystem::ToWorld() const {
  if (Main.Scaling == ParticleScaling::Hierarchy) return Tf().ToWorldMatrix();
  return Mat4::Placed(Tf().Position(), Tf().Rotation(), Tf().LocalScale());
}

Vec3 ParticleSystem::Scale() const {
  return Main.Scaling == ParticleScaling::Hierarchy ? Tf().Scale() : Tf().LocalScale();
}

// A random number that a particle keeps for its whole life, from 0 to 1.
enum class Lot : uint8_t { Tint = 1, Size, Spin };
static float LotOf(const Particle& particle, Lot which) {
  // The number is computed again from the seed instead of being stored. Adding the lot above the
  // lower 32 bits gives tint, size and spin a different seed each.
  return QuickRandom(particle.Seed + (uint64_t(which) << 32)).Share();
}

Color32 ParticleSystem::TintOf(const Particle& particle) const {
  if (!ColorOverLifetime) return particle.Tint;
  return Color(particle.Tint) * ColorOverLifetime->At(particle.Age, LotOf(particle, Lot::Tint));
}

Vec3 ParticleSystem::SizeOf(const Particle& particle) const {
  // In world space, Add has already put the object's scale into the size; applying it here again
  // would count it twice.
  Vec3 size = Main.Space == ParticleSpace::World ? particle.Size : particle.Size * Scale();
  return SizeOverLifetime ? size * SizeOverLifetime->At(particle.Age, LotOf(particle, Lot::Size)) : size;
}

std::optional<ParticleStart> ParticleSystem::DrawStart(QuickRandom& random) {
  const bool inWorld = Main.Space == ParticleSpace::World;
  if (Shape.Kind != ParticleShapeKind::Surface) {
    ParticleStart start = _starts.Draw(Shape, random);
    if (!inWorld) return start;
    const Mat4 toWorld = ToWorld();
    return ParticleStart{toWorld.Point(start.Position), toWorld.Direction(start.Direction)};
  }
  auto start = _starts.DrawOnSurface(Shape, random);
  if (!start || inWorld) return start;
  const Mat4 toLocal = Inverse(ToWorld());
  // The inverse may carry the object's scale, and Add multiplies this direction by the speed, so
  // its length must be 1 again.
  return ParticleStart{toLocal.Point(start->Position), Normalized(toLocal.Direction(start->Direction))};
}

bool ParticleSystem::Add(const EmitOptions& options, float ago) {
  if (Count() >= Main.MaxParticles) return false;
  Particle made;
  made.Seed = options.Seed ? *options.Seed : _random.Next();
  // All that is random about the start comes from this one seed, so a given seed repeats the
  // particle under the same settings. The order of the draws below is part of that, and they are
  // made even if an option replaces their result.
  QuickRandom random(made.Seed);
  const float time = _clock.Share();
  const bool inWorld = Main.Space == ParticleSpace::World;

  float lifetime = Main.StartLifetime.At(time, random.Share());
  float speed = Main.StartSpeed.At(time, random.Share());
  Vec3 size = Main.Proportions * Main.StartSize.At(time, random.Share());
  Vec3 rotation{0, 0, Main.StartRotation.At(time, random.Share())};
  if (Main.Tumbles) rotation = Vec3{random.Share(), random.Share(), random.Share()} * 360;
  Color tint = Main.StartColor.At(time, random.Share());

  auto start = DrawStart(random);
  if (!start) return false;
  if (options.Position) {
    // In local space the object is the origin, so the start is already the offset from it.
    Vec3 spread = start->Position - (inWorld ? Tf().Position() : Vec3());
    start->Position = *options.Position + (options.ApplyShape ? spread : Vec3());
  }
  // Puts the birth back to where the object was at that moment: at 10 metres a second and 0.01
  // seconds ago, 0.1 metres behind. In local space the particles move with the object anyway.
  made.Position = start->Position - (inWorld ? _objectVelocity * ago : Vec3());
  made.Velocity = options.Velocity.value_or(start->Direction * speed);
  made.Size = options.Size.value_or(inWorld ? size * Scale() : size);
  made.Rotation = options.Rotation.value_or(rotation);
  made.Tint = options.Tint.value_or(tint);
  // Move divides by the lifetime, so it mustn't be zero.
  made.Lifetime = std::max(options.Lifetime.value_or(lifetime), 1e-4f);
  if (ago > 0) Move(made, ago);
  // One that has already outlived its time within the step isn't kept, but still counts as added.
  if (made.Age < 1) _live.push_back(made);
  return true;
}

void ParticleSystem::Step(float seconds) {
  const Vec3 place = Tf().Position();
  // Needs a step longer than zero. The first step after a start has no earlier place and takes the
  // object as resting.
  _objectVelocity = _lastPlace ? (place - *_lastPlace) / seconds : Vec3();
  _lastPlace = place;
  _gravity = ProjectSettings::Gravity * Main.Gravity;
  // World gravity is turned into the particles' own space; without gravity the inverse is spared.
  if (Main.Space == ParticleSpace::Local && Main.Gravity != 0) _gravity = Inverse(ToWorld()).Direction(_gravity);

  size_t kept = 0;
  for (Particle& particle : _live) {
    Move(particle, seconds);
    // Closes the gaps in place and keeps the order, oldest first, which Live() promises.
    if (particle.Age < 1) _live[kept++] = particle;
  }
  _live.resize(kept);

  const EmissionClock::Step step{seconds, Length(_objectVelocity) * seconds, Main.Duration, Main.Loop};
  // Comes after the loop above, since Add itself moves new particles by the time since their
  // birth; they would otherwise move twice.
  _clock.Advance(Emission, step, _random, [&](float ago) { Add({}, ago); });
  _objectVelocity = {};
}

void ParticleSystem::Move(Particle& particle, float seconds) {
  particle.Age += seconds / particle.Lifetime;
  // Dividing keeps strong drag from turning particles around: a drag of 100 over 0.1 seconds
  // leaves 1/11 of the speed, where a factor of 1 - 10 would reverse it.
  Vec3 velocity = (particle.Velocity + _gravity * seconds) / (1 + Main.Drag * seconds);
  Vec3 to = particle.Position + velocity * seconds;
  if (Collision) Collide(particle, to, velocity);
  particle.Position = to;
  particle.Velocity = velocity;

  if (Main.Spin.Mode == ParticleCurveMode::Constant && Main.Spin.Max == 0) return;
  float spin = Main.Spin.At(particle.Age, LotOf(particle, Lot::Spin)) * seconds;
  if (Main.Tumbles) {  // each angle at a random speed of its own
    // Seeded afresh in each step, so that a particle keeps the same three factors for life.
    QuickRandom axis(particle.Seed);
    particle.Rotation += Vec3{axis.Between(-1, 1), axis.Between(-1, 1), axis.Between(-1, 1)} * spin;
  } else
    particle.Rotation.Z += spin;
}

void ParticleSystem::Collide(Particle& particle, Vec3& to, Vec3& velocity) {
  const bool inWorld = Main.Space == ParticleSpace::World;
  const Mat4 toWorld = inWorld ? Mat4() : ToWorld();
  Vec3 from = toWorld.Point(particle.Position), way = toWorld.Point(to) - from;
  const float length = Length(way);
  // Written as a negation so that it also catches a length that is no number. Such a particle ends
  // here, before it reaches the raycast.
  if (!(length < Infinity)) {
    particle.Age = 1;
    return;
  }
  if (length < 1e-6f) return;
  const float radius = std::max(Collision->Radius, 0.005f);  // inside of a collider, the particle couldn't hit it again
  // The ray reaches further by the radius, so that a particle is stopped before its middle gets to
  // the surface.
  auto hit = Physics::Ray(from, way / length, length + radius, Collision->Layers, Triggers::Ignore);
  if (!hit) return;

  Vec3 speed = toWorld.Direction(velocity), against = ProjectOn(speed, hit->Normal);
  if (!Hit.IsEmpty() && hit->Collider)
    _hits.push_back({&hit->Collider->Object(), {hit->Point, hit->Normal, speed, hit->Collider}});
  Vec3 place = hit->Point + hit->Normal * radius;
  // Against a floor, with friction 0.2 and bounce 0.5, a speed of 3 along and 4 down becomes 2.4
  // along and 2 up. What was left of the way in this step is given up.
  speed = (speed - against) * (1 - Collision->Friction) - against * Collision->Bounce;
  to = inWorld ? place : Inverse(toWorld).Point(place);
  velocity = inWorld ? speed : Inverse(toWorld).Direction(speed);
  particle.Age += Collision->LifetimeLoss;
}

void ParticleSystem::TellHits() {
  // Takes the list away first, so that handlers which cause or clear hits don't disturb this loop.
  std::vector<Found> hits = std::exchange(_hits, {});
  std::vector<ParticleHit> ofOne;
  Ref<ParticleSystem> self = this;
  // A handler may destroy the system, hence the check before each object.
  while (!hits.empty() && self) {
    const Ref<SceneObject> object = hits.front().Object;
    ofOne.clear();
    // Gathers one object's hits and removes them from the list: hits on A, B, A give one event for
    // A with two hits, then one for B.
    std::erase_if(hits, [&](const Found& found) {
      if (found.Object == object) ofOne.push_back(found.Hit);
      return found.Object == object;
    });
    if (object) Hit.RaiseGuarded(*object, ofOne);
  }
}
