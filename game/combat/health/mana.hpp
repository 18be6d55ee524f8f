// The hero's mana; spending it is damage, and so delays its return.
#pragma once
#include "game/combat/health/regenerating_pool.hpp"

class Mana : public RegeneratingPool {
 public:
  Mana() : RegeneratingPool(0.01f, 1.5f) {}

 private:
  float CurrentRegenRate() const override;  // quicker with each summon that lives
};
