// What marks a hit as a kick. Some hits with a shield count as kicks, too.
#pragma once
#include "engine/core/shared.hpp"
#include "engine/math/vector.hpp"

// One object for each kick, so that the hits of two kicks can be told apart: `Make<KickAttackTag>(Tf().Forward())`.
struct KickAttackTag : Shared {
  explicit KickAttackTag(Vec3 forward = {}) : Forward(forward) {}
  Vec3 Forward;
};

struct KickAttackBlockBreakTag {};  // added by the character whose guard the kick broke
