// The parts that the Player itself creates and owns.
#pragma once
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/equipment/player_equipment_sets.hpp"
#include "game/player/hero/damage_guards.hpp"
#include "game/player/hero/gold_achievement_observer.hpp"
#include "game/player/hero/hit_reactions.hpp"
#include "game/player/hero/life.hpp"
#include "game/player/hero/self_damage.hpp"
#include "game/player/hero/statuses.hpp"

// Player::OnCreated creates the parts, except for Statuses and those that the OnCreated of another component has needed
// earlier: they are created when they are first used.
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
