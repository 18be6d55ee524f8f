// How a killing blow throws the body. Along() returns the CorpsePush for follow-up hits and weapon blows.
#pragma once
#include "engine/data/fields.hpp"
#include "engine/math/vector.hpp"

struct CorpseThrow {
  float Speed = 25, Lift = 8;  // the impulse on each part of the ragdoll, in kg m/s: horizontal and up

  Vec3 Along(Vec3 direction) const {
    constexpr float Least = 1e-6f;
    const Vec3 level = Flat(direction), up = Vec3::Up * Lift;
    return LengthSquared(level) > Least ? Normalized(level) * Speed + up : up;
  }
  void Describe(Fields& f) {
    f("speed", Speed);
    f("lift", Lift);
  }
};
