// What killed the hero in a dungeon, and in which of the placed blocks.
#pragma once
#include <string>

#include "game/combat/health/health_base.hpp"

struct HeroDeath {
  std::string Cause = "other";  // "fall", "enemy", "trap" or "other"
  std::string Killer;
  int Block = -1;  // its index among the placed blocks
  std::string BlockName;

  static HeroDeath Of(const DamageTakenEventArgs& hit, Vec3 place);
};
