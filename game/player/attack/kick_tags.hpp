// What marks a hit as a kick, the hero's or an enemy's.
#pragma once
#include "engine/core/shared.hpp"
#include "engine/math/vector.hpp"

// One for each kick, so that its hits can be told from those of another: `Make<KickAttackTag>(Tf().Forward())`.
struct KickAttackTag : Shared {
  explicit KickAttackTag(Vec3 forward = {}) : Forward(forward) {}
  Vec3 Forward;
};

struct KickAttackBlockBreakTag {};  // added by the one whose guard the kick broke
