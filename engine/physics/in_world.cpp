/*
 * Tells which colliders may meet and how fast they move, from the state that the physics world
 * stores for them. Moves and changes of layer are only reported to PhysicsWorld. A collider that
 * forces don't move gets its velocity from the way between Before and its present pose, and loses
 * it again in Rest.
 */
#include "engine/physics/in_world.hpp"

#include "engine/physics/character_controller.hpp"
#include "engine/physics/physics.hpp"
#include "engine/physics/world.hpp"

bool IsNear(const Pose& a, const Pose& b) {
  // A quaternion and its negative are the same rotation, so the sign of the product must not
  // count.
  return LengthSquared(a.Position - b.Position) < 1e-6f && std::abs(Dot(a.Rotation, b.Rotation)) > 1 - 1e-6f;
}

ColliderInWorld::ColliderInWorld(Collider& of, uint64_t number, uint64_t came)
    : Of(of), Number(number), Came(came), IsController(dynamic_cast<CharacterController*>(&of)) {}
ColliderInWorld::~ColliderInWorld() = default;

void ColliderInWorld::Moved() { PhysicsWorld::Get().HasMoved(*this); }
void ColliderInWorld::LayerChanged() { PhysicsWorld::Get().HasChanged(*this); }

bool ColliderInWorld::IsAwake() const { return IsCarried ? Body->WasActive : HasMoved; }

bool ColliderInWorld::MayMeet(const ColliderInWorld& other) const {
  const LayerMask own{1u << Layer}, others{1u << other.Layer}, none;
  // An exclusion by either side beats everything else, while an inclusion by either side is enough
  // to overrule the project's settings.
  if ((Of.ExcludeLayers() & others) != none || (other.Of.ExcludeLayers() & own) != none) return false;
  if (!Layers::Collide(Layer, other.Layer) && (Of.IncludeLayers() & others) == none &&
      (other.Of.IncludeLayers() & own) == none)
    return false;
  if (Body ? Body == other.Body : IsScenery() && other.IsScenery() && Came == other.Came) return false;
  return !Physics::IsIgnored(Of, other.Of);
}

Vec3 ColliderInWorld::Velocity() const {
  // A carried part has no Object, and upcast reads the object that it is given, so this case must
  // come first.
  if (IsCarried) return Body->VelocityBefore;
  const btRigidBody* solid = btRigidBody::upcast(Object.get());
  return solid ? FromBullet(solid->getLinearVelocity()) : Vec3();
}

void ColliderInWorld::SetPushVelocity(float elapsed) {
  constexpr float Fastest = 25;  // metres a second; a faster move counts as a jump to another place, and doesn't push
  btRigidBody* solid = btRigidBody::upcast(Object.get());
  if (!solid) return;
  btVector3 velocity, turn;
  btTransformUtil::calculateVelocity(ToBullet(Before), solid->getWorldTransform(), elapsed, velocity, turn);
  // With a step of 0.02 seconds, moves of more than 0.5 metres set no velocity.
  if (velocity.length2() > Fastest * Fastest) return;
  solid->setLinearVelocity(velocity);
  solid->setAngularVelocity(turn);
}

void ColliderInWorld::Rest() {
  HasMoved = false;
  Object->setActivationState(ISLAND_SLEEPING);
  if (btRigidBody* solid = btRigidBody::upcast(Object.get())) {
    // With a velocity left over, the collider would go on pushing bodies after it has stopped.
    solid->setLinearVelocity({0, 0, 0});
    solid->setAngularVelocity({0, 0, 0});
  }
}

BodyInWorld::BodyInWorld(RigidBody& of) : Of(of) {}
BodyInWorld::~BodyInWorld() = default;
void BodyInWorld::Moved() { PhysicsWorld::Get().HasMoved(*this); }
