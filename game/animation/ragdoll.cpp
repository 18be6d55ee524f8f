/*
 * Hands a set of bodies over to physics and back again. Activate() frees them all before it pushes
 * any, and Deactivate() makes them kinematic again but leaves their colliders enabled.
 */
#include "game/animation/ragdoll.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/collider.hpp"
#include "engine/physics/rigid_body.hpp"

REGISTER_TYPE(Ragdoll);

namespace {
constexpr float PushRadius = 10;
}

void Ragdoll::Describe(Fields& f) {
  f("bodies", _bodies, Fill::Child);
  f("root", _root);
}

void Ragdoll::Activate(Vec3 origin, float pushForce) {
  // Switched off and on again, since joints have to be enabled anew after SetKinematic(false) on their bodies.
  if (_root) _root->Object().SetActive(false);
  for (auto body : _bodies) {
    if (!body) continue;
    body->SetEnabled(true);
    for (auto collider : body->FindAll<Collider>()) collider->SetEnabled(true);
    body->SetKinematic(false);
    body->SetGravity(true);
  }
  if (_root) _root->Object().SetActive(true);
  // The push needs a loop of its own after the root is active again, since forces don't move
  // kinematic bodies.
  for (auto body : _bodies)
    if (body) body->AddExplosion(pushForce, origin, PushRadius);
}

void Ragdoll::Deactivate() {
  for (auto body : _bodies) {
    if (!body) continue;
    body->SetKinematic(true);
    body->SetGravity(false);
  }
}
