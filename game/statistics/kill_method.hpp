// How an enemy was killed, as a name for the statistics.
#pragma once
#include <string_view>

#include "game/combat/health/health_base.hpp"

std::string_view KillMethod(const DamageTakenEventArgs& args);        // "trap", "ally", "other", or PlayerKillMethod
std::string_view PlayerKillMethod(const DamageTakenEventArgs& args);  // "kick", "fire", "arrow"…: the first that fits
bool IsByProjectile(const DamageTakenEventArgs& args);
