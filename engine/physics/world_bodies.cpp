// The part of the world that moves by forces.
#include "engine/core/log.hpp"
#include "engine/physics/bullet_shapes.hpp"
#include "engine/physics/library.hpp"
#include "engine/physics/mesh_collider.hpp"
#include "engine/physics/physics.hpp"

void PhysicsWorld::Enter(RigidBody& body) {
  Begin();
  body._inWorld = std::make_unique<BodyInWorld>(body);
  _bodies.push_back(body._inWorld.get());
  body.Tf().AddListener(*body._inWorld);
  HasChanged(*body._inWorld);
  for (Ref<Collider> part : body.FindAllBelow<Collider>())
    if (ColliderInWorld* collider = InWorld(*part)) HasChanged(*collider);
}

void PhysicsWorld::Leave(RigidBody& body) {
  BodyInWorld& left = *body._inWorld;
  TakeOut(left);
  for (ColliderInWorld* part : std::vector(left.Parts)) {
    TakeOut(*part);
    HasChanged(*part);
  }
  if (left.Changed) std::ranges::replace(_changedBodies, &left, nullptr);
  std::erase(_bodies, &left);
  body.Tf().RemoveListener(left);
  body._inWorld = nullptr;
}

void PhysicsWorld::HasChangedKind(BodyInWorld& body) {
  TakeOut(body);
  HasChanged(body);
  for (ColliderInWorld* part : body.Parts) HasChanged(*part);
}

void PhysicsWorld::Note(BodyInWorld& body, BodyInWorld::Change change) {
  if (_takingBack == &body) return;
  if (!body.Changed) _changedBodies.push_back(&body);
  body.Changed = std::max(body.Changed, change);
}

void PhysicsWorld::Update(BodyInWorld& body) {
  const bool isNew = std::exchange(body.Changed, BodyInWorld::Nothing) == BodyInWorld::All;
  if (isNew) {
    TakeOut(body);
    if (!body.Of.IsKinematic()) TakeIn(body);
  } else if (body.Object) {  // it was put elsewhere
    body.Object->setWorldTransform(ToBullet(PoseOf(body.Of) * body.Middle));
    body.Object->setInterpolationWorldTransform(body.Object->getWorldTransform());
    body.Object->activate();
    _library->World.updateSingleAabb(body.Object.get());
  }
}

void PhysicsWorld::TakeIn(BodyInWorld& body) {
  const RigidBody& of = body.Of;
  const Pose at = PoseOf(of);
  if (!IsFinite(at)) {
    Log::Error(&of, "a body in a place that is no number");
    return;
  }
  if (!(of.Mass() > 0 && std::isfinite(of.Mass()))) {
    Log::Error(&of, "a body without a mass above 0");
    return;
  }
  btCollisionShape* shape = &_library->NoShape;
  btVector3 inertia = btVector3(1, 1, 1) * (of.Mass() * 0.1f);  // of a body without colliders
  body.Middle = {};
  body.Compound = nullptr;
  if (body.Carried.size() == 1) {
    const ColliderInWorld& part = *body.Carried[0];
    shape = part.Shape.get();
    shape->calculateLocalInertia(of.Mass(), inertia);
    body.Middle = Inverse(at) * MiddleOf(part.Now);
  } else if (!body.Carried.empty()) {
    body.Compound = std::make_unique<btCompoundShape>();
    float volume = 0;
    for (ColliderInWorld* part : body.Carried) volume += VolumeOf(part->Local);
    std::vector<btScalar> masses;
    for (ColliderInWorld* part : body.Carried) {
      body.Compound->addChildShape(ToBullet(Inverse(at) * MiddleOf(part->Now)), part->Shape.get());
      masses.push_back(of.Mass() * VolumeOf(part->Local) / volume);
    }
    btTransform middle;
    body.Compound->calculatePrincipalAxisTransform(masses.data(), middle, inertia);
    for (int i = 0; i < body.Compound->getNumChildShapes(); ++i)
      body.Compound->updateChildTransform(i, middle.inverse() * body.Compound->getChildTransform(i), false);
    body.Compound->recalculateLocalAabb();
    body.Middle = FromBullet(middle);
    shape = body.Compound.get();
  }

  btRigidBody::btRigidBodyConstructionInfo info(of.Mass(), nullptr, shape, inertia);
  info.m_startWorldTransform = ToBullet(at * body.Middle);
  info.m_friction = Friction;
  body.Object = std::make_unique<btRigidBody>(info);
  body.Object->setUserIndex(1);
  body.Object->setUserPointer(&body);
  body.Object->setLinearVelocity(ToBullet(of._velocity));
  body.Object->setAngularVelocity(ToBullet(of._angularVelocity));
  // A body that moves further than `thinnest` in a step is swept, so that small things don't fly through thin ones.
  btVector3 min, max;
  shape->getAabb(btTransform::getIdentity(), min, max);
  const btVector3 half = (max - min) / 2;
  const float thinnest = half[half.minAxis()];
  body.Object->setCcdMotionThreshold(thinnest);
  body.Object->setCcdSweptSphereRadius(thinnest / 2);
  _library->World.addRigidBody(body.Object.get(), -1, -1);
}

void PhysicsWorld::TakeOut(BodyInWorld& body) {
  if (!body.Object) return;
  for (Joint* joint : _joints)
    if (joint->_constraint && (&joint->_constraint->getRigidBodyA() == body.Object.get() ||
                               &joint->_constraint->getRigidBodyB() == body.Object.get())) {
      TakeOut(*joint);
      HasChanged(*joint);
    }
  body.Of._velocity = FromBullet(body.Object->getLinearVelocity());
  body.Of._angularVelocity = FromBullet(body.Object->getAngularVelocity());
  _library->World.removeRigidBody(body.Object.get());
  body.Object = nullptr;
}

// Limbs in a heap push one another for ever, and would never get slow enough to fall asleep. So a body that has stayed
// in one place for a while is slowed down, and may sleep although it trembles.
void BodyInWorld::CalmDown(float seconds) {
  constexpr float Near = 0.15f, Turned = 45, LongEnough = 2, Damping = 8;
  const Pose now = FromBullet(Object->getWorldTransform());
  const bool getsNowhere = Object->isActive() && Distance(now.Position, _anchor.Position) < Near &&
                           Angle(now.Rotation, _anchor.Rotation) < Turned;
  if (!getsNowhere) _anchor = now;
  _atAnchor = getsNowhere ? _atAnchor + seconds : 0;
  const bool isCalm = _atAnchor > LongEnough;
  constexpr float Any = std::numeric_limits<float>::max();  // Bullet squares it, so it becomes infinite
  Object->setSleepingThresholds(isCalm ? Any : 0.1f, isCalm ? Any : 0.2f);
  if (!isCalm) return;
  Object->setLinearVelocity(Object->getLinearVelocity() * std::max(1 - Damping * seconds, 0.f));
  Object->setAngularVelocity(Object->getAngularVelocity() * std::max(1 - Damping * seconds, 0.f));
}

void PhysicsWorld::Prepare(BodyInWorld& body, float seconds) {
  if (!body.Object) return;
  body.CalmDown(seconds);
  btRigidBody& object = *body.Object;
  const RigidBody& of = body.Of;
  body.WasActive = object.isActive();
  object.setGravity(of.UsesGravity() ? ToBullet(Physics::Gravity()) : btVector3(0, 0, 0));
  object.setLinearVelocity(object.getLinearVelocity() * std::max(1 - of.LinearDamping() * seconds, 0.f));
  object.setAngularVelocity(object.getAngularVelocity() * std::max(1 - of.AngularDamping() * seconds, 0.f));
  body.VelocityBefore = FromBullet(object.getLinearVelocity());
  body.MiddleBefore = FromBullet(object.getWorldTransform().getOrigin());
}

// The ground is triangles without a thickness. A thin body whose middle gets past one is pushed out on the wrong side
// and falls for ever, and Bullet's sweep doesn't always prevent that: so the middle is never let through.
void PhysicsWorld::StopAtSurfaces(BodyInWorld& body) {
  btRigidBody& object = *body.Object;
  const Vec3 way = FromBullet(object.getWorldTransform().getOrigin()) - body.MiddleBefore;
  const float length = Length(way);
  if (body.Carried.empty() || !(length > 0 && std::isfinite(length))) return;

  std::optional<CastHit> first;
  Along(body.MiddleBefore, way / length, length, {}, [&](ColliderInWorld& other) {
    const bool isGround = other.IsScenery() && !other.Of.IsTrigger() && As<MeshCollider>(&other.Of);
    if (!isGround || !other.MayMeet(*body.Carried[0])) return;
    if (auto hit = other.Of.Ray(body.MiddleBefore, way / length, first ? first->Distance : length)) first = hit;
  });
  if (!first) return;
  object.getWorldTransform().setOrigin(ToBullet(first->Point + first->Normal * object.getCcdMotionThreshold()));
  const Vec3 velocity = FromBullet(object.getLinearVelocity());
  object.setLinearVelocity(ToBullet(velocity - first->Normal * std::min(Dot(velocity, first->Normal), 0.f)));
}

void PhysicsWorld::MoveObjectOf(BodyInWorld& body) {
  if (!body.Object || !body.Object->isActive()) return;
  StopAtSurfaces(body);
  const Pose now = FromBullet(body.Object->getWorldTransform()) * Inverse(body.Middle);
  if (!IsFinite(now)) {
    Log::Error(&body.Of, "forces without measure: the body stays where it was");
    body.Of._velocity = body.Of._angularVelocity = {};
    body.Object->setLinearVelocity({0, 0, 0});
    body.Object->setAngularVelocity({0, 0, 0});
    body.Object->setWorldTransform(ToBullet(PoseOf(body.Of) * body.Middle));
    return;
  }
  _takingBack = &body;
  Transform& place = body.Of.Tf();
  place.SetPose(now.Position, now.Rotation);
  place.ToWorldMatrix();  // computed here, so that the next change by others is noted again
  for (ColliderInWorld* part : body.Carried) {
    part->Standing = part->Of.Standing();
    part->Now = part->Local.In(part->Standing);
    part->Box = part->Now.Box();
  }
  _takingBack = nullptr;
  // A bone moves along when the bone above it gets its new pose. That is no change to note: it would keep the bone
  // awake for ever.
  if (body.Changed == BodyInWorld::Place) {
    body.Changed = BodyInWorld::Nothing;
    std::erase(_changedBodies, &body);
  }
  _library->World.updateSingleAabb(body.Object.get());
}
