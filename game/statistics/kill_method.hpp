// By what an enemy was killed, as the statistics name it.
#pragma once
#include <string_view>

#include "game/combat/health/health_base.hpp"

std::string_view KillMethod(const DamageTakenEventArgs& args);        // "trap", "ally", or what the hero killed with
std::string_view PlayerKillMethod(const DamageTakenEventArgs& args);  // "arrow"; an element before the weapon
bool IsByProjectile(const DamageTakenEventArgs& args);
