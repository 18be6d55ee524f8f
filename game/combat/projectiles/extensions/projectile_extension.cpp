#include "game/combat/projectiles/extensions/projectile_extension.hpp"

#include "engine/core/random.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/render/mesh_renderer.hpp"

namespace {
constexpr float DebrisMass = 5;

Collider& AddBoxAround(SceneObject& object) {
  constexpr Vec3 Least{0.03f, 0.03f, 0.03f};
  auto look = object.Find<MeshRenderer>();
  const Bounds bounds = look ? look->LocalBounds() : Bounds{};
  auto& box = object.Add<BoxCollider>();
  box.SetCenter(bounds.Center());
  box.SetSize(Max(bounds.Size(), Least));
  return box;
}
}  // namespace

void ProjectileExtension::OnCreated() {
  if (!_projectile) _projectile = Find<Projectile>();
  _projectile->Hit.Add(this, &ProjectileExtension::OnHit);
}

void ProjectileExtension::DropAsDebris(Vec3 velocity) {
  Tf().SetParent(nullptr);
  Object().SetLayer(Layers::Index("ragdoll"));
  auto& body = Object().FindOrAdd<RigidBody>();
  auto own = Find<Collider>();
  (own ? *own : AddBoxAround(Object())).SetTrigger(false);
  body.SetMass(DebrisMass);
  body.SetVelocity(velocity);
  body.SetAngularVelocity(RandomSpin());
}

Vec3 ProjectileExtension::RandomSpin() {
  // With a faster spin, a long projectile's ends would push it off the ground, high into the air.
  auto any = [] { return ToRadians(float(Random::Int(-180, 180))); };
  return {any(), any(), any()};
}
