/*
 * Holds the settings of a body and passes forces and velocities on to Bullet while the world has a
 * Bullet body for it. Calls that act on the body get it from FreeBody, which first lets the world
 * take over changes, and leave Bullet alone if it is null. The velocity fields serve while there
 * is no Bullet body. Whatever should move the body also activates it, because Bullet doesn't
 * simulate bodies that sleep.
 */
#include "engine/physics/rigid_body.hpp"

#include <stdexcept>

#include "engine/data/types.hpp"
#include "engine/physics/physics.hpp"
#include "engine/physics/world.hpp"

REGISTER_TYPE(RigidBody);

namespace {
void Check(bool good, const char* what) {
  if (!good) throw std::invalid_argument(what);
}
}  // namespace

RigidBody::RigidBody() = default;
RigidBody::~RigidBody() = default;

void RigidBody::OnEnabled() { PhysicsWorld::Get().Enter(*this); }
void RigidBody::OnDisabled() { PhysicsWorld::Get().Leave(*this); }

// The Bullet body, or null while forces don't move this one.
btRigidBody* RigidBody::FreeBody() const {
  // Taking over changes may make or remove the Bullet body, so it comes before Object is read.
  // Callers fetch the pointer for each call and don't keep it.
  if (!_inWorld) return nullptr;
  PhysicsWorld::Get().TakeOverChanges();
  return _inWorld->Object.get();
}

void RigidBody::SetKinematic(bool isKinematic) {
  // Setting the same value again must not reach the last line, which would wipe the velocities.
  if (std::exchange(_isKinematic, isKinematic) == isKinematic) return;
  if (_inWorld) PhysicsWorld::Get().HasChangedKind(*_inWorld);
  _velocity = _angularVelocity = {};
}

void RigidBody::SetGravity(bool usesGravity) {
  // Gravity doesn't move a sleeping body, so one that hangs at rest would stay there without this.
  if (std::exchange(_usesGravity, usesGravity) != usesGravity) Wake();
}

void RigidBody::SetMass(float mass) {
  // NaN fails the comparison, but infinity passes it and needs the second test.
  Check(mass > 0 && std::isfinite(mass), "a body needs a mass above 0");
  if (std::exchange(_mass, mass) != mass && _inWorld) PhysicsWorld::Get().HasChanged(*_inWorld);
}

void RigidBody::SetLinearDamping(float damping) {
  Check(damping >= 0, "damping can't be below 0");
  _linearDamping = damping;
}
void RigidBody::SetAngularDamping(float damping) {
  Check(damping >= 0, "damping can't be below 0");
  _angularDamping = damping;
}

Vec3 RigidBody::Velocity() const {
  return _inWorld && _inWorld->Object ? FromBullet(_inWorld->Object->getLinearVelocity()) : _velocity;
}
Vec3 RigidBody::AngularVelocity() const {
  return _inWorld && _inWorld->Object ? FromBullet(_inWorld->Object->getAngularVelocity()) : _angularVelocity;
}

void RigidBody::SetVelocity(Vec3 velocity) {
  Check(IsFinite(velocity), "a velocity that is no number");
  // Stored before FreeBody is called, since a Bullet body made there starts with it.
  _velocity = velocity;
  if (btRigidBody* body = FreeBody()) {
    body->setLinearVelocity(ToBullet(velocity));
    body->activate();
  }
}
void RigidBody::SetAngularVelocity(Vec3 velocity) {
  Check(IsFinite(velocity), "a velocity that is no number");
  _angularVelocity = velocity;
  if (btRigidBody* body = FreeBody()) {
    body->setAngularVelocity(ToBullet(velocity));
    body->activate();
  }
}

Vec3 RigidBody::CenterOfMass() const {
  const btRigidBody* body = FreeBody();
  return body ? FromBullet(body->getCenterOfMassPosition()) : Tf().Position();
}

void RigidBody::AddForce(Vec3 force, ForceMode mode) {
  Check(IsFinite(force), "a force that is no number");
  btRigidBody* body = FreeBody();
  if (!body) return;
  // A force adds up until the next step, an impulse changes the velocity at once by impulse /
  // mass. For a VelocityChange the mass is multiplied in so that it cancels out: 3 m/s at mass 2
  // is an impulse of 6.
  if (mode == ForceMode::Force)
    body->applyCentralForce(ToBullet(force));
  else
    body->applyCentralImpulse(ToBullet(mode == ForceMode::Impulse ? force : force * _mass));
  body->activate();
}

void RigidBody::AddForceAt(Vec3 force, Vec3 point, ForceMode mode) {
  Check(IsFinite(force) && IsFinite(point), "a force that is no number");
  btRigidBody* body = FreeBody();
  if (!body) return;
  // Bullet wants the point relative to the centre of mass, but along the axes of the world.
  const btVector3 arm = ToBullet(point) - body->getCenterOfMassPosition();
  if (mode == ForceMode::Force)
    body->applyForce(ToBullet(force), arm);
  else
    body->applyImpulse(ToBullet(mode == ForceMode::Impulse ? force : force * _mass), arm);
  body->activate();
}

void RigidBody::AddTorque(Vec3 torque, ForceMode mode) {
  Check(IsFinite(torque), "a torque that is no number");
  btRigidBody* body = FreeBody();
  if (!body) return;
  // A VelocityChange is added directly: resistance to turning differs by axis, so multiplying by
  // the mass wouldn't cancel it as it does in AddForce.
  if (mode == ForceMode::Force)
    body->applyTorque(ToBullet(torque));
  else if (mode == ForceMode::Impulse)
    body->applyTorqueImpulse(ToBullet(torque));
  else
    body->setAngularVelocity(body->getAngularVelocity() + ToBullet(torque));
  body->activate();
}

void RigidBody::AddExplosion(float force, Vec3 origin, float radius, float upward, ForceMode mode) {
  // Also ensures that _inWorld isn't null below, and that the parts are where their objects are
  // now.
  if (!FreeBody()) return;
  // The force acts where the body is nearest to the origin.
  const Vec3 middle = CenterOfMass();
  // Starting from the centre of mass gives a body without parts a point too.
  Vec3 nearest = middle;
  for (const ColliderInWorld* part : _inWorld->Carried)
    if (Vec3 point = ClosestPoint(part->Now, origin); Distance(point, origin) < Distance(nearest, origin))
      nearest = point;
  const float distance = Distance(nearest, origin);
  // This also keeps a radius of 0 from reaching the division below.
  if (distance >= radius) return;
  // With the origin at (0, 0, 0), the middle at (2, 0, 0) and `upward` 2, the direction is that of
  // (2, 2, 0), half sideways and half up. If the middle is just at the lowered origin there is no
  // direction, and the push goes up.
  const Vec3 away = Normalized(middle - (origin - Vec3::Up * upward));
  // The force fades linearly: 100 with radius 10 is 60 at distance 4. An origin inside the body
  // has distance 0 and pushes at the middle, so it causes no spin.
  AddForceAt((away == Vec3::Zero ? Vec3::Up : away) * (force * (1 - distance / radius)),
             distance > 0 ? nearest : middle, mode);
}

void RigidBody::Wake() {
  if (btRigidBody* body = FreeBody()) body->activate();
}

void RigidBody::Describe(Fields& f) {
  f("isKinematic", _isKinematic);
  f("usesGravity", _usesGravity);
  f("mass", _mass);
  f("linearDamping", _linearDamping);
  f("angularDamping", _angularDamping);
}
