/*
 * Gives the scene the triangles of a system's live particles, as flat squares or, if Body is set,
 * as copies of that mesh. Collect chooses between AddFlat and AddBodies; both let Shown bring
 * places and rotations to world space, and write into a stream of vertices. The bounds are worked
 * out from the same particles, by their places, sizes and speeds.
 */
#include "engine/particles/particle_renderer.hpp"

#include "engine/data/types.hpp"
#include "engine/render/scene_items.hpp"

REGISTER_TYPE(ParticleRenderer);

ParticleSystem* ParticleRenderer::System() const {
  if (!_system) _system = Find<ParticleSystem>();
  return _system.Get();
}

Bounds ParticleRenderer::WorldBounds() const {
  ParticleSystem* system = System();
  if (!system || system->Count() == 0) return Bounds::Around(Tf().Position(), {});
  Bounds box = Bounds::Nothing();
  Vec3 size;
  float speed = 0;
  for (const Particle& particle : system->Live()) {
    box = box.With(particle.Position);
    size = Max(size, particle.Size);
    speed = std::max(speed, LengthSquared(particle.Velocity));
  }
  // Grows the box by a full size, though flat particles reach half of it along each axis, so that
  // corners fit in any turn: those of a 1 by 1 square lie 0.71 from its centre.
  float reach =
      std::max({size.X, size.Y, size.Z}) * (system->SizeOverLifetime ? system->SizeOverLifetime->Highest() : 1);
  if (Facing == ParticleFacing::Velocity) reach = std::max(reach, std::sqrt(speed) * Stretch);
  box = box.Grown(reach);
  // Local positions give a box in the system's space, so it is converted last.
  return system->Main.Space == ParticleSpace::Local ? system->ToWorld() * box : box;
}
Bounds ParticleRenderer::LocalBounds() const { return Inverse(Tf().ToWorldMatrix()) * WorldBounds(); }

// Converts the values of particles to world space.
struct ParticleRenderer::Shown {
  explicit Shown(const ParticleSystem& system)
      : _isLocal(system.Main.Space == ParticleSpace::Local),
        _toWorld(_isLocal ? system.ToWorld() : Mat4()),
        _turn(_isLocal ? system.Tf().Rotation() : Quat()) {}
  Vec3 Place(const Particle& particle) const {
    return _isLocal ? _toWorld.Point(particle.Position) : particle.Position;
  }
  Vec3 Velocity(const Particle& particle) const {
    return _isLocal ? _toWorld.Direction(particle.Velocity) : particle.Velocity;
  }
  // In world space _turn stays neutral, which leaves the particle's own rotation.
  Quat Turn(const Particle& particle) const { return _turn * Quat::Euler(particle.Rotation); }

 private:
  bool _isLocal;
  Mat4 _toWorld;
  Quat _turn;
};

void ParticleRenderer::Collect(SceneItems& items) {
  ParticleSystem* system = System();
  if (!system || system->Count() == 0) return;
  if (Body)
    AddBodies(items, *system, system->Live());
  else
    AddFlat(items, *system, system->Live());
}

void ParticleRenderer::AddFlat(SceneItems& items, const ParticleSystem& system, std::span<const Particle> live) const {
  SceneItems::Stream stream(items, *this);
  const Shown shown(system);
  const Vec3 up = items.Up(), right = Cross(up, items.Forward());
  for (const Particle& particle : live) {
    // Finished particles stay in the list until the next step removes them.
    if (particle.Age >= 1) continue;
    const Vec3 place = shown.Place(particle), size = system.SizeOf(particle) * 0.5f;
    Vec3 x = right, y = up;
    float length = size.Y;
    if (Facing == ParticleFacing::World) {
      Quat turn = shown.Turn(particle);
      x = turn * Vec3::Right;
      y = turn * Vec3::Up;
    } else if (Facing == ParticleFacing::Velocity) {
      Vec3 velocity = shown.Velocity(particle);
      float speed = Length(velocity);
      // Below this speed there is no usable direction, so the square keeps facing the view.
      if (speed > 1e-4f) {
        y = velocity / speed;
        // At right angles to the flight and to the line from the eye, so that the square shows its
        // broad side to the camera.
        x = Normalized(Cross(y, place - items.Eye()));
      }
      // These are half lengths: at 10 m/s and a Stretch of 0.05 the flight is 0.5 m, so length is
      // at least 0.25.
      length = std::max(length, speed * Stretch * 0.5f);
    } else if (particle.Rotation.Z != 0) {
      // Turns both axes within the view plane; at 90 degrees x becomes up and y becomes -right.
      float angle = ToRadians(particle.Rotation.Z), sine = std::sin(angle), cosine = std::cos(angle);
      x = right * cosine + up * sine;
      y = up * cosine - right * sine;
    }
    x *= size.X;
    y *= length;
    const Color32 tint = system.TintOf(particle);
    // Frame 3 spans u from 3 to 4; with 8 frames the shader's division gives 0.375 to 0.5.
    const float u = HasFrames ? particle.Custom2.Y : 0;
    const Vec4 custom = particle.Custom1;
    stream.AddQuad({place - x - y, {u, 0}, tint, custom}, {place - x + y, {u, 1}, tint, custom},
                   {place + x + y, {u + 1, 1}, tint, custom}, {place + x - y, {u + 1, 0}, tint, custom});
  }
}

// The shaders of bodies read normals where the shaders of flat particles read Custom1.
void ParticleRenderer::AddBodies(SceneItems& items, const ParticleSystem& system,
                                 std::span<const Particle> live) const {
  SceneItems::Stream stream(items, *this);
  const Shown shown(system);
  const Mesh& body = *Body;
  // Opaque shaders use alpha as the openness to the sky, so only transparent materials can fade.
  const bool fades =
      !Materials().empty() && Materials().front() && Materials().front()->DrawnAt() >= DrawQueue::Transparent;
  for (const Particle& particle : live) {
    if (particle.Age >= 1) continue;
    const Quat turn = shown.Turn(particle);
    const Vec3 place = shown.Place(particle), size = system.SizeOf(particle);
    const Vec3 x = turn * Vec3::Right, y = turn * Vec3::Up, z = turn * Vec3::Forward;
    // Positions use these scaled axes, normals the unscaled ones, which keep their length.
    const Vec3 width = x * size.X, height = y * size.Y, depth = z * size.Z;
    const Color32 tint = system.TintOf(particle);
    // 255 leaves the other value as it is: 255 * 128 / 255 = 128. The product is an int, so it
    // doesn't overflow.
    const auto mixed = [](uint8_t a, uint8_t b) { return uint8_t(a * b / 255); };
    const auto room = stream.Add(body.Positions.size(), body.Indices.size());
    for (size_t i = 0; i < body.Positions.size(); ++i) {
      const Vec3 at = body.Positions[i], n = body.Normals.empty() ? Vec3::Up : body.Normals[i];
      const Vec3 normal = x * n.X + y * n.Y + z * n.Z;
      const Color32 paint = body.Colors.empty() ? Color32() : body.Colors[i];
      room.Vertices[i] = {
          place + width * at.X + height * at.Y + depth * at.Z,
          body.Uvs.empty() ? Vec2() : body.Uvs[i],
          {mixed(paint.R, tint.R), mixed(paint.G, tint.G), mixed(paint.B, tint.B), fades ? tint.A : paint.A},
          {normal.X, normal.Y, normal.Z, 0}};
    }
    // The mesh counts its vertices from 0; room.First moves the indices to this copy's vertices in
    // the stream.
    for (size_t i = 0; i < body.Indices.size(); ++i) room.Indices[i] = room.First + body.Indices[i];
  }
}

void ParticleRenderer::Describe(Fields& f) {
  Renderer::Describe(f);
  f("facing", Facing);
  f("stretch", Stretch);
  f("hasFrames", HasFrames);
  f("body", Body);
}
