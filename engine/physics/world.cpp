/*
 * Keeps Bullet's objects in line with the game's colliders and runs the simulation step. Changes
 * are only noted when they happen; TakeOverChanges works them off later, and Update then either
 * rebuilds a collider through TakeOut and TakeIn or merely moves it through Place. Step takes the
 * changes over first, lets Bullet simulate, notes contacts, moves the game's objects and tells the
 * news at the end. The lists hold plain pointers, so a collider that leaves must be replaced by
 * null in them before it is freed.
 */
#include "engine/physics/world.hpp"

#include "engine/core/log.hpp"
#include "engine/core/start_up.hpp"
#include "engine/physics/bullet_shapes.hpp"
#include "engine/physics/library.hpp"

PhysicsWorld& PhysicsWorld::Get() {
  static auto& world = *new PhysicsWorld;
  return world;
}
START_UP(BeforeFirstScene, [] { PhysicsWorld::Get(); });  // so that the first frame needn't make it

PhysicsWorld::PhysicsWorld() : _library(std::make_unique<Library>()) {}
// Defined here because the header only declares Library, and unique_ptr needs the whole type to
// delete it.
PhysicsWorld::~PhysicsWorld() = default;

// An empty world begins anew, so that equal scenes run equally.
void PhysicsWorld::Begin() {
  // Both Enter methods that call this do so before they count the newcomer, so the first one into
  // an empty world gets a fresh library and, if it is a collider, number 1.
  if (_colliders != 0 || !_bodies.empty()) return;
  _library = nullptr;  // freed before the next one is made, which can then reuse its memory
  _library = std::make_unique<Library>();
  _touches.Forget();
  _lastNumber = _steps = 0;
}

void PhysicsWorld::Enter(Collider& collider) {
  Begin();
  ++_colliders;
  collider._inWorld = std::make_unique<ColliderInWorld>(collider, ++_lastNumber, _steps);
  collider.Tf().AddListener(*collider._inWorld);
  HasChanged(*collider._inWorld);
}

void PhysicsWorld::Leave(Collider& collider) {
  ColliderInWorld& left = *collider._inWorld;
  TakeOut(left);
  // The entry becomes null instead of being erased, so that the indices of a loop in
  // TakeOverChanges stay right.
  if (left.Changed) std::ranges::replace(_changedColliders, &left, nullptr);
  collider.Tf().RemoveListener(left);
  collider._inWorld = nullptr;
  --_colliders;
}

void PhysicsWorld::Note(ColliderInWorld& collider, ColliderInWorld::Change change) {
  // The colliders that a body carries follow it when MoveObjectOf sets its pose. Triggers and
  // controllers below it have Bullet objects of their own, so their moves are still noted.
  if (_takingBack && _takingBack == collider.Body && collider.IsCarried) return;
  // Changed also tells whether the collider is in the list already, which keeps it from being
  // listed twice.
  if (!collider.Changed) _changedColliders.push_back(&collider);
  collider.Changed = std::max(collider.Changed, change);
}

void PhysicsWorld::TakeOverChanges() {
  // Updating a collider may note a change of its body, and updating a body one of its joints.
  for (size_t i = 0; i < _changedColliders.size(); ++i)
    if (_changedColliders[i]) Update(*_changedColliders[i]);
  _changedColliders.clear();
  // Bodies come after colliders, because a body's shape is built from the Shape and Now of the
  // parts that it carries.
  for (size_t i = 0; i < _changedBodies.size(); ++i)
    if (_changedBodies[i]) Update(*_changedBodies[i]);
  _changedBodies.clear();
  for (size_t i = 0; i < _changedJoints.size(); ++i)
    if (_changedJoints[i]) Update(*_changedJoints[i]);
  _changedJoints.clear();
}

// Makes the collider's solid. Throws if its settings are wrong.
void PhysicsWorld::Measure(ColliderInWorld& collider, const BodyInWorld* body) {
  const Collider& of = collider.Of;
  collider.Local = of.MakeSolid(collider.Scale);
  if (collider.Local.IsConvex()) return;
  if (of.IsTrigger()) throw std::invalid_argument("a trigger needs a convex mesh");
  if (body && !body->Of.IsKinematic()) throw std::invalid_argument("a body that forces move needs convex meshes");
}

void PhysicsWorld::Update(ColliderInWorld& collider) {
  Collider& of = collider.Of;
  const Vec3 scale = of.Tf().Scale();
  const Ref<RigidBody> above = of.Body();
  BodyInWorld* body = above ? above->_inWorld.get() : nullptr;
  // A carried collider becomes part of the body's own Bullet object; any other gets a separate one
  // from MakeFixed.
  const bool isCarried = body && !body->Of.IsKinematic() && !of.IsTrigger() && !collider.IsController;
  // The exchange stands first, so that Changed is reset whatever the other conditions say. A
  // collider noted only as moved is still rebuilt if, say, its scale went from 1 to 2.
  const bool isNew = std::exchange(collider.Changed, ColliderInWorld::Nothing) == ColliderInWorld::All ||
                     scale != collider.Scale || body != collider.Body || isCarried != collider.IsCarried;
  collider.Standing = of.Standing();
  try {
    if (!IsFinite(collider.Standing)) throw std::invalid_argument("a collider in a place that is no number");
    collider.Scale = scale;
    if (isNew && scale != Vec3::Zero) Measure(collider, body);
    collider.IsRefused = false;
  } catch (const std::exception& error) {  // it is logged once, and tried again when something changes
    if (!std::exchange(collider.IsRefused, true)) Log::Exception(error, &of);
    // Zero also makes the next try a full one: a scale of 1 then differs from the stored 0, so
    // isNew is true even after a mere move.
    collider.Scale = {};
  }
  if (collider.Scale == Vec3::Zero) {  // refused above, or shrunk to nothing
    TakeOut(collider);
    return;
  }
  if (isNew) {
    TakeOut(collider);
    // Set only after TakeOut, which needs the old body to unlist the collider and then clears both
    // fields.
    collider.Body = body;
    collider.IsCarried = isCarried;
    TakeIn(collider);
  } else {
    collider.HasEverMoved = true;
    Place(collider);
  }
}

void PhysicsWorld::TakeIn(ColliderInWorld& collider) {
  collider.Layer = collider.Of.Object().Layer();
  if (collider.Body) collider.Body->Parts.push_back(&collider);
  if (!collider.Of.IsTrigger()) {
    collider.Shape = MakeShape(collider.Local);
    collider.Shape->setUserPointer(&collider);
  }
  if (collider.IsCarried) {
    collider.Body->Carried.push_back(&collider);
    // Place compares against this to tell a move within the body from a move along with it.
    collider.InBody = Inverse(PoseOf(collider.Body->Of)) * collider.Standing;
    HasChanged(*collider.Body);
  } else
    collider.Object = _library->MakeFixed(collider);
  Place(collider);
}

void PhysicsWorld::TakeOut(ColliderInWorld& collider) {
  if (BodyInWorld* body = std::exchange(collider.Body, nullptr)) {
    std::erase(body->Parts, &collider);
    if (std::exchange(collider.IsCarried, false)) {
      TakeOut(*body);  // it refers to the shape
      std::erase(body->Carried, &collider);
      HasChanged(*body);
    }
  }
  if (std::exchange(collider.HasMoved, false)) std::ranges::replace(_movers, &collider, nullptr);
  if (collider.Object) {
    _library->Remove(*collider.Object);
    collider.Object = nullptr;
    // Box still holds the last place. Triggers have no Shape and hold nothing up, so they wake
    // nobody.
    if (collider.Shape) WakeAround(collider.Box);
  }
  collider.Shape = nullptr;
}

void PhysicsWorld::Place(ColliderInWorld& collider) {
  collider.Now = collider.Local.In(collider.Standing);
  const Bounds before = std::exchange(collider.Box, collider.Now.Box());
  if (collider.IsCarried) {
    // If body and collider go from x = 5 and 6 to 8 and 9 without turning, the offset stays 1 and
    // nothing is rebuilt. Another offset changes the body's shape, so the body is noted as
    // changed.
    Pose inBody = Inverse(PoseOf(collider.Body->Of)) * collider.Standing;
    if (IsNear(inBody, collider.InBody)) return;
    collider.InBody = inBody;
    HasChanged(*collider.Body);
    return;
  }
  const Pose now = MiddleOf(collider.Now);
  // Only the first placing since the last step records Before, so several moves count as one from
  // the pose at the start. An object that has no broadphase handle yet has no earlier pose, and
  // begins with Before equal to now.
  if (!std::exchange(collider.HasMoved, true)) {
    _movers.push_back(&collider);
    collider.Before = collider.Object->getBroadphaseHandle() ? FromBullet(collider.Object->getWorldTransform()) : now;
  }
  collider.Object->setWorldTransform(ToBullet(now));
  collider.Object->setActivationState(ACTIVE_TAG);
  _library->SetBox(*collider.Object, collider.Box);

  // Bullet doesn't wake the bodies that sleep on a floor that sinks fast, so this does. Small colliders, such as limbs
  // and weapons, skip the search.
  constexpr float LeastFloor = 1;
  const bool isFloor =
      collider.Shape && !collider.IsController && std::min(before.Size().X, before.Size().Z) > LeastFloor;
  if (isFloor && collider.Box.Max.Y < before.Max.Y) WakeAround(before);
}

// Wakes the bodies in a box: those that lay on something that has sunk or left the world must fall.
void PhysicsWorld::WakeAround(const Bounds& box) {
  In(box.Grown(0.05f), [](ColliderInWorld& near) {
    if (near.IsCarried && near.Body->Object) near.Body->Object->activate();
  });
}

void PhysicsWorld::Step(float seconds) {
  // Written as a negation so that NaN, which fails every comparison, is refused too.
  if (!(seconds >= 0 && std::isfinite(seconds))) throw std::invalid_argument("a physics step of no length");
  TakeOverChanges();
  if (seconds == 0) return;
  // Things that code moves may have had more time for their move than this step lasts.
  const double now = Time::Now();
  // With steps of 0.02 s and 0.05 s since the last one, this gives 0.05; a second step at the same
  // time gives 0.02.
  const float elapsed = std::max(seconds, float(now - std::exchange(_steppedAt, now)));
  for (ColliderInWorld* mover : _movers)
    if (mover) mover->SetPushVelocity(elapsed);
  for (BodyInWorld* body : _bodies) Prepare(*body, seconds);

  // With 0 substeps Bullet makes one step of exactly this length, instead of cutting it into fixed
  // ones.
  _library->World.stepSimulation(seconds, 0);

  NoteContacts();
  for (BodyInWorld* body : _bodies) MoveObjectOf(*body);
  const Touches::News news = _touches.Compare();
  for (ColliderInWorld* mover : _movers)
    if (mover) mover->Rest();
  _movers.clear();
  ++_steps;
  // Told last, when the objects have moved and no loop over the lists is running.
  news.Tell();
}

void PhysicsWorld::NoteContacts() {
  btCollisionDispatcher& dispatcher = _library->Dispatcher;
  for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
    const btPersistentManifold& contacts = *dispatcher.getManifoldByIndexInternal(i);
    const btManifoldPoint* first = nullptr;
    bool isReal = false;
    for (int j = 0; j < contacts.getNumContacts() && !isReal; ++j) {
      const btManifoldPoint& point = contacts.getContactPoint(j);
      // Bullet keeps points that are merely close. With distances of 0.02 and -0.01 and no
      // impulse, the first is taken for want of a better one, then replaced by the second, which
      // ends the search.
      isReal = point.getDistance() <= 0 || point.m_appliedImpulse > 0;
      if (!first || isReal) first = &point;
    }
    if (!first) continue;
    auto partOf = [](const btCollisionObject& object, int child) -> ColliderInWorld& {
      auto parts = PartsOf(object);  // for a mesh, `child` is the number of a triangle
      // A number beyond the parts means the first part: triangle 57 of a single mesh, or -1, which
      // becomes huge as size_t.
      return *parts[parts.size() > size_t(child) ? size_t(child) : 0];
    };
    ColliderInWorld& a = partOf(*contacts.getBody0(), first->m_index0);
    ColliderInWorld& b = partOf(*contacts.getBody1(), first->m_index1);
    if (a.IsController || b.IsController) continue;
    _touches.NoteContact(a, b, isReal, FromBullet(first->getPositionWorldOnB()), FromBullet(first->m_normalWorldOnB),
                         b.Velocity() - a.Velocity());
  }
}
