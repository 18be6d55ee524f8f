// One particle, and what a system tells of those that hit something.
#pragma once
#include <cstdint>

#include "engine/math/color.hpp"
#include "engine/math/vector.hpp"
#include "engine/physics/collider.hpp"

struct Particle {
  Vec3 Position, Velocity;  // in the world, or as the system says in the space of its object
  Vec3 Rotation;            // in degrees, like Quat::Euler; of flat ones that face the view, z alone counts
  Vec3 Size;                // at birth, in metres
  Color32 Tint;             // at birth
  float Age = 0;            // as a share of its lifetime; from 1 on it is gone with the next step
  float Lifetime = 1;       // in seconds
  uint32_t Seed = 0;        // settles all that is left to chance
  Vec4 Custom1, Custom2;    // for shaders, and for whoever moves it
};

struct ParticleHit {
  Vec3 Point, Normal;  // on the collider's surface
  Vec3 Velocity;       // with which the particle came
  Ref<Collider> With;
};
