// The hero's stamina. Spending it counts as damage, which delays the regeneration.
#pragma once
#include "game/combat/health/regenerating_pool.hpp"

class Stamina : public RegeneratingPool {
 public:
  Stamina() : RegeneratingPool(1, 1.5f) {}
};
