#pragma once
#include "game/combat/health/health.hpp"

// Makes a target of something that is no enemy: it takes no harm, and only the hero's blows are heard.
void ListenToHeroStrikes(Health& hitbox, Callback<void()> struck);
