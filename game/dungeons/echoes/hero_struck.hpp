#pragma once
#include "game/combat/health/health.hpp"

// Lets the hero strike something that isn't an enemy: `hitbox` takes no damage, and each of his blows calls `struck`.
void ListenToHeroStrikes(Health& hitbox, Callback<void()> struck);
