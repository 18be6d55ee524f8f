// What the hero does by himself, in parts that only he knows.
#pragma once
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/equipment/player_equipment_sets.hpp"
#include "game/player/hero/damage_guards.hpp"
#include "game/player/hero/gold_achievement_observer.hpp"
#include "game/player/hero/hit_reactions.hpp"
#include "game/player/hero/life.hpp"
#include "game/player/hero/self_damage.hpp"
#include "game/player/hero/statuses.hpp"

// Each is made when he wakes. Those that other components ask for as they wake, maybe before him, are made then.
struct Player::Parts {
  std::unique_ptr<Player::Statuses> Statuses;
  std::unique_ptr<PlayerUniqueMechanics> UniqueMechanics;
  std::unique_ptr<PlayerEquipmentSets> EquipmentSets;

  std::unique_ptr<GoldAchievementObserver> GoldAchievements;
  std::unique_ptr<Player::DamageGuards> DamageGuards;
  std::unique_ptr<Player::Life> Life;
  std::unique_ptr<Player::HitReactions> HitReactions;
  std::unique_ptr<Player::SelfDamage> SelfDamage;
};
