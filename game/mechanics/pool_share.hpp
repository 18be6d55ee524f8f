// For powers that take effect when somebody's health or stamina is below a share of its maximum.
#pragma once
#include "game/combat/health/health_base.hpp"

namespace PoolShare {
// Divides, instead of multiplying the maximum by the share: 0.3f * 100 is slightly more than 30, so 30 would count as
// below it. A pool with a maximum of 0 counts as full.
inline float Of(const HealthBase& pool, float amount) {
  return pool.MaxValue() > 0 ? amount / float(pool.MaxValue()) : 1;
}
inline bool IsBelow(const HealthBase& pool, float share) { return Of(pool, float(pool.Value())) < share; }
inline bool FellBelow(const HealthBase& pool, float before, float share) {
  return Of(pool, before) >= share && IsBelow(pool, share);
}
}  // namespace PoolShare
