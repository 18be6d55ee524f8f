// One particle, and what a system reports when one hits something.
#pragma once
#include <cstdint>

#include "engine/math/color.hpp"
#include "engine/math/vector.hpp"
#include "engine/physics/collider.hpp"

struct Particle {
  Vec3 Position, Velocity;  // in the world, or in the object's space if the system's Space is Local
  Vec3 Rotation;            // in degrees, like Quat::Euler; flat particles that face the view only use z
  Vec3 Size;                // at birth, in metres, in the same space
  Color32 Tint;             // at birth
  float Age = 0;            // as a share of its lifetime; at 1 or above the next step removes it
  float Lifetime = 1;       // in seconds
  uint32_t Seed = 0;        // determines all its random values
  Vec4 Custom1, Custom2;    // for the game's code; flat particles are drawn with Custom1 and, if HasFrames, Custom2.Y
};

struct ParticleHit {
  Vec3 Point, Normal;  // on the collider's surface
  Vec3 Velocity;       // of the particle before the hit
  Ref<Collider> With;
};
