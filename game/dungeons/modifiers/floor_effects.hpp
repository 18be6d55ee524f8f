// What the boons and banes of a floor add up to.
#pragma once
#include <array>
#include <span>

#include "game/dungeons/hooks/dungeon_stat_hooks.hpp"
#include "game/dungeons/logic/plan/floor_modifiers.hpp"
#include "game/player/stats/player_stats.hpp"

class DungeonFloorModifierPool;

struct FloorEffects {
  // What changes for the hero: modifications of his stats, and factors
  std::vector<PlayerStats::RunModification> HeroStats;
  float HeroSpeed = 1, PotionHealing = 1, SkillCooldown = 1, HeroDamage = 1;

  // Factors of what enemies have, deal and take, and of the damage by traps
  float EnemyHealth = 1, EnemyGold = 1, EnemyDamage = 1;
  float WoundedEnemyDamage = 1;                                       // of enemies with less than half their life
  std::array<float, 8> DamageTakenByElement{1, 1, 1, 1, 1, 1, 1, 1};  // indexed by DungeonElement
  float TrapDamageToEnemies = 1, TrapDamageToHero = 1;

  // What unblocked blows of enemies do to the hero besides their damage
  float ManaLoss = 0;         // as a share of the damage
  float Poison = 0;           // `imposeDamage` of the poisoning that each blow tries to start (ADot::TryStart)
  float PoisonPerSecond = 0;  // its `damagePerSecond`

  // For the hero's stats window
  LocString SkillCooldownSource, HeroDamageSource;
  std::vector<DungeonStatHooks::ScaleSource> EnemyDamageSources;
  std::vector<DungeonStatHooks::FloorModifier> All;

  static FloorEffects Of(std::span<const PickedModifier> picks, const DungeonFloorModifierPool* pool);
  void ShowInStats() const;

 private:
  void Add(const PickedModifier& pick, const LocString& name);
};
