/*
 * Fits Bullet to the engine's own rules on which colliders meet. The broadphase finds pairs of
 * boxes and asks the filter about them; Meet then leaves solid pairs to Bullet and tests pairs
 * with a trigger itself. Bullet objects lead back to colliders through their user pointer and user
 * index, which PartsOf reads for the filter, for Meet and for searches alike. The rest creates
 * objects for colliders that forces don't move, and keeps their boxes in the broadphase.
 */
#include "engine/physics/library.hpp"

#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Weverything"
#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>
#pragma clang diagnostic pop

namespace {
bool IsTrigger(const btCollisionObject& object) { return !object.hasContactResponse(); }
bool IsFixed(const btCollisionObject& object) { return object.isStaticOrKinematicObject(); }

bool MayMeet(const btCollisionObject& a, const btCollisionObject& b) {
  // Forces move neither of two fixed solids, so contact points between them would be of no use.
  if (!IsTrigger(a) && !IsTrigger(b) && IsFixed(a) && IsFixed(b)) return false;
  for (ColliderInWorld* x : PartsOf(a))
    for (ColliderInWorld* y : PartsOf(b))
      if (x->MayMeet(*y)) return true;
  return false;
}

// Triggers need no contact points, only whether there is a touch.
void Meet(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
  const auto& a = *static_cast<btCollisionObject*>(pair.m_pProxy0->m_clientObject);
  const auto& b = *static_cast<btCollisionObject*>(pair.m_pProxy1->m_clientObject);
  // For compounds, Bullet's own callback comes back to MayPartsMeet for each pair of children.
  if (!IsTrigger(a) && !IsTrigger(b)) {
    btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
    return;
  }
  for (ColliderInWorld* x : PartsOf(a))
    for (ColliderInWorld* y : PartsOf(b))
      if ((x->IsAwake() || y->IsAwake()) && x->Box.Touches(y->Box) && x->MayMeet(*y) && Touch(x->Now, y->Now))
        PhysicsWorld::Get().FoundInTrigger(*x, *y);
}

bool MayPartsMeet(const btCollisionShape* a, const btCollisionShape* b) {
  auto* x = static_cast<ColliderInWorld*>(a->getUserPointer());
  auto* y = static_cast<ColliderInWorld*>(b->getUserPointer());
  // A shape that has no collider as its user pointer is never held back.
  return !x || !y || x->MayMeet(*y);
}
}  // namespace

PhysicsWorld::Library::Library() {
  Places.m_deferedcollide = true;  // pairs are looked for once a step, not at each move
  Places.getOverlappingPairCache()->setOverlapFilterCallback(&PairFilter);
  Dispatcher.setNearCallback(&Meet);
  // Both are global variables of Bullet: the first is for a compound against a single shape, the
  // second for two compounds.
  gCompoundChildShapePairCallback = &MayPartsMeet;
  gCompoundCompoundChildShapePairCallback = &MayPartsMeet;
}
PhysicsWorld::Library::~Library() = default;

bool PhysicsWorld::Library::Filter::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
  return MayMeet(*static_cast<btCollisionObject*>(a->m_clientObject),
                 *static_cast<btCollisionObject*>(b->m_clientObject));
}

void PhysicsWorld::Library::Dynamics::updateAabbs() {
  // Sleeping bodies stay where they are, so their old boxes still fit.
  for (int i = 0; i < m_nonStaticRigidBodies.size(); ++i)
    if (m_nonStaticRigidBodies[i]->isActive()) updateSingleAabb(m_nonStaticRigidBodies[i]);
}

// Solid colliders get a velocity, with which they carry and push bodies. Controllers don't push.
std::unique_ptr<btCollisionObject> PhysicsWorld::Library::MakeFixed(ColliderInWorld& collider) {
  std::unique_ptr<btCollisionObject> object;
  // Only a btRigidBody has a velocity, and SetPushVelocity finds it through upcast. The mass of 0
  // keeps forces from moving it.
  if (collider.Shape && !collider.IsController)
    object = std::make_unique<btRigidBody>(btRigidBody::btRigidBodyConstructionInfo(0, nullptr, collider.Shape.get()));
  else
    object = std::make_unique<btCollisionObject>();
  // Bullet needs a shape in any case; SetBox reads its type even for a trigger.
  object->setCollisionShape(collider.Shape ? collider.Shape.get() : &NoShape);
  // This replaces all flags, including the static one that a mass of 0 has set. IsTrigger and
  // IsFixed read the result.
  object->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT |
                            (collider.Shape ? 0 : btCollisionObject::CF_NO_CONTACT_RESPONSE));
  object->setFriction(Friction);
  // With 0, PartsOf takes the user pointer for a ColliderInWorld. Bullet's default of -1 would
  // make it read a BodyInWorld there.
  object->setUserIndex(0);
  object->setUserPointer(&collider);
  return object;
}

void PhysicsWorld::Library::SetBox(btCollisionObject& object, const Bounds& box) {
  if (btBroadphaseProxy* proxy = object.getBroadphaseHandle()) {
    Places.setAabb(proxy, ToBullet(box.Min), ToBullet(box.Max), &Dispatcher);
    return;
  }
  // The first call for an object enters it into the broadphase. A group and mask of -1 have all
  // bits set, so PairFilter alone decides about pairs.
  object.setBroadphaseHandle(Places.createProxy(
      ToBullet(box.Min), ToBullet(box.Max), object.getCollisionShape()->getShapeType(), &object, -1, -1, &Dispatcher));
}

void PhysicsWorld::Library::Remove(btCollisionObject& object) {
  if (auto* proxy = object.getBroadphaseHandle()) {
    // Pairs hold contact data for this proxy, so they are cleaned while it still exists. The null
    // handle afterwards lets SetBox enter the object anew, and makes a second Remove do nothing.
    Places.getOverlappingPairCache()->cleanProxyFromPairs(proxy, &Dispatcher);
    Places.destroyProxy(proxy, &Dispatcher);
    object.setBroadphaseHandle(nullptr);
  }
}

namespace {
struct Found final : btBroadphaseRayCallback {  // used to search boxes as well
  FunctionRef<void(ColliderInWorld&)> Visit;
  explicit Found(FunctionRef<void(ColliderInWorld&)> visit) : Visit(visit) {}
  bool process(const btBroadphaseProxy* proxy) override {
    for (ColliderInWorld* part : PartsOf(*static_cast<btCollisionObject*>(proxy->m_clientObject))) Visit(*part);
    // True means that the search goes on.
    return true;
  }
};
}  // namespace

void PhysicsWorld::In(const Bounds& box, FunctionRef<void(ColliderInWorld&)> visit) {
  auto visitNear = [&](ColliderInWorld& collider) {
    // A body is found by the box around all its parts, so a hit on it says nothing yet about a
    // single part.
    if (collider.Box.Touches(box)) visit(collider);
  };
  Found found(visitNear);
  _library->Places.aabbTest(ToBullet(box.Min), ToBullet(box.Max), found);
}

// Finds candidates only: it visits every part of an object whose box, widened by `reach` on all
// sides, is hit. The order isn't by distance, and m_lambda_max never shrinks, so the search
// doesn't end at a first hit.
void PhysicsWorld::Along(Vec3 from, Vec3 direction, float length, Vec3 reach,
                         FunctionRef<void(ColliderInWorld&)> visit) {
  Found found(visit);
  // A component of 0 has no inverse, so a huge number takes its place.
  auto invert = [](float value) { return value == 0 ? BT_LARGE_FLOAT : 1 / value; };
  found.m_rayDirectionInverse = {invert(direction.X), invert(direction.Y), invert(direction.Z)};
  // The sign tells which side of a box the ray enters first: a direction of -2 has the inverse
  // -0.5 and the sign 1, which picks the box's maximum.
  for (int i = 0; i < 3; ++i) found.m_signs[i] = found.m_rayDirectionInverse[i] < 0;
  found.m_lambda_max = length;
  _library->Places.rayTest(ToBullet(from), ToBullet(from + direction * length), found, ToBullet(-reach),
                           ToBullet(reach));
}

// While the broadphase is empty, this is a box without size at the origin.
Bounds PhysicsWorld::Extent() {
  btVector3 min, max;
  _library->Places.getBroadphaseAabb(min, max);
  return {FromBullet(min), FromBullet(max)};
}
