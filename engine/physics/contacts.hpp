// The arguments of collision and controller callbacks. Coroutines must take them by value.
#pragma once
#include "engine/physics/character_controller.hpp"
#include "engine/physics/rigid_body.hpp"

// Two solid colliders touch, at least one of them with a body that forces move. Neither is a CharacterController.
struct Collision {
  Ref<Collider> Own, Other;  // as seen from the object that gets the callback
  Vec3 Point, Normal;        // of one contact point; the normal leads from Other to Own
  Vec3 RelativeVelocity;     // of Other relative to Own, before the contact slowed it down
};

// A controller ran into something.
struct ControllerHit {
  Ref<CharacterController> Controller;
  Ref<class Collider> Collider;
  Vec3 Point, Normal;  // on the collider's surface
  Vec3 MoveDirection;
  float MoveLength = 0;
};
