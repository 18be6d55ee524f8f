// The hero's stamina; spending it is damage, and so delays its return.
#pragma once
#include "game/combat/health/regenerating_pool.hpp"

class Stamina : public RegeneratingPool {
 public:
  Stamina() : RegeneratingPool(1, 1.5f) {}
};
