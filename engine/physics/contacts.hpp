// What collision and controller callbacks are told. Routines take these by value.
#pragma once
#include "engine/physics/character_controller.hpp"
#include "engine/physics/rigid_body.hpp"

// Two solid colliders touch, at least one of them with a body that forces move.
struct Collision {
  Ref<Collider> Own, Other;  // as seen by the object that is told
  Vec3 Point, Normal;        // of the first contact; the normal leads from the other to the own
  Vec3 RelativeVelocity;     // of the other, before the contact slowed it down
};

// A controller ran into something.
struct ControllerHit {
  Ref<CharacterController> Controller;
  Ref<class Collider> Collider;
  Vec3 Point, Normal;  // on the collider's surface
  Vec3 MoveDirection;
  float MoveLength = 0;
};
