// How long a siege in the hewn cave lasts, and who comes to it out of the water.
#pragma once
#include <string_view>

namespace HewnCaveSiegeRules {
constexpr int HoldSeconds(int floor) { return floor < 3 ? 120 : floor < 5 ? 150 : 180; }
constexpr bool LeapsFromWater(std::string_view enemy) { return enemy.contains("Fishman"); }
}  // namespace HewnCaveSiegeRules
