/*
 * Sets the shape of a particle system from a renderer. EmitFrom chooses between two ways: a
 * renderer with a mesh becomes the source of a surface shape, and any other gets a sphere
 * stretched to its bounds. The second way measures the bounds once, at the call.
 */
#include "game/effects/particle_emitter_shape.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/skinned_renderer.hpp"

void ParticleEmitterShape::EmitFrom(Ref<ParticleSystem> particles, Ref<Renderer> renderer) {
  if (!particles || !renderer) return;
  if (!CanSample(*renderer)) {
    FitToBounds(*particles, *renderer);
    return;
  }
  particles->Shape.Kind = ParticleShapeKind::Surface;
  particles->Shape.Source = renderer;
}

void ParticleEmitterShape::EmitAllFrom(SceneObject& effect, Ref<Renderer> renderer) {
  for (const auto particles : effect.FindAllBelow<ParticleSystem>(true)) EmitFrom(particles, renderer);
}

bool ParticleEmitterShape::CanSample(const Renderer& renderer) {
  // A skinned renderer is decided here alone, so one without a shape never reaches the test for
  // plain meshes.
  if (auto* skinned = As<const SkinnedRenderer>(&renderer)) return bool(skinned->Shape());
  auto* plain = As<const MeshRenderer>(&renderer);
  return plain && plain->Shape();
}

void ParticleEmitterShape::FitToBounds(ParticleSystem& particles, const Renderer& renderer) {
  auto* skinned = As<const SkinnedRenderer>(&renderer);
  const Transform& source = skinned && skinned->RootBone ? *skinned->RootBone : renderer.Tf();
  const Transform& emitter = particles.Tf();
  const Bounds box = renderer.LocalBounds();
  const Quat turn = Inverse(emitter.Rotation()) * source.Rotation();
  const Vec3 stretch = particles.Main.Scaling == ParticleScaling::Local ? emitter.LocalScale() : emitter.Scale();
  const Vec3 size = box.Size() * source.Scale();
  // Divides the emitter's own scale out of the box: a side of 2 on an axis that the emitter
  // stretches by 4 gives 0.5. With the radius of 0.5 below, a scale equals a diameter. A stretch
  // near zero counts as 1, so nothing is divided by zero.
  auto along = [&](Vec3 axis) {
    const float unit = Length((turn * axis) * stretch);
    return std::abs(Dot(size, axis)) / (unit > 1e-5f ? unit : 1);
  };
  particles.Shape = {.Kind = ParticleShapeKind::Sphere,
                     .Radius = 0.5f,
                     .Position = Inverse(particles.ToWorld()).Point(source.ToWorld(box.Center())),
                     .Rotation = turn.ToEuler(),
                     .Scale = {along(Vec3::Right), along(Vec3::Up), along(Vec3::Forward)}};
}
