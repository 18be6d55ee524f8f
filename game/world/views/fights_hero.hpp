// Whether an enemy is after the hero now, and near enough to belong in the picture.
#pragma once
#include "game/combat/health/health.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/player.hpp"

inline bool FightsHero(const AI& foe, const Player& hero, float metres = 14) {
  return Distance(foe.Tf().Position(), hero.Tf().Position()) < metres && foe.Health()->IsAlive() &&
         foe.TargetFinder() && foe.TargetFinder()->Hunts(&hero.Object()) && !foe.IsDormant();
}
