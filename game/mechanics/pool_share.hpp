// For powers that wait until somebody's health or stamina stands below a share of the whole.
#pragma once
#include "game/combat/health/health_base.hpp"

namespace PoolShare {
// By division: 0.3f * 100 is a hair more than 30, and so would take 30 for less. A pool without size is full.
inline float Of(const HealthBase& pool, float amount) {
  return pool.MaxValue() > 0 ? amount / float(pool.MaxValue()) : 1;
}
inline bool IsBelow(const HealthBase& pool, float share) { return Of(pool, float(pool.Value())) < share; }
inline bool FellBelow(const HealthBase& pool, float before, float share) {
  return Of(pool, before) >= share && IsBelow(pool, share);
}
}  // namespace PoolShare
