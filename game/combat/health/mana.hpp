// The hero's mana. Spending it counts as damage, which delays the regeneration.
#pragma once
#include "game/combat/health/regenerating_pool.hpp"

class Mana : public RegeneratingPool {
 public:
  Mana() : RegeneratingPool(0.01f, 1.5f) {}

 private:
  float CurrentRegenRate() const override;  // with a mastery, faster for each summon that is alive
};
