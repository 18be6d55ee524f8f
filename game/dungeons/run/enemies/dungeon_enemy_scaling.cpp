/*
 * Fits a spawned enemy to the level that its spawner asks for. FitToLevel runs for each
 * EnemySpawned event, reads the spawner's overrides and passes their preset to ArmBuiltInWeapons,
 * which scales the enemy's melee damage. Health and experience follow only for enemies without
 * RandomEquipment.
 */
#include "game/dungeons/run/enemies/dungeon_enemy_scaling.hpp"

#include "engine/core/start_up.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/equipment/equipment_preset.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/equipment/spawned_equipment.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"

namespace {
constexpr SourceKey LevelScaler{"dungeon-level"}, ExperienceScaler{"override"};

void FitToLevel(AsyncObjectSpawner& spawner, SceneObject& enemy) {
  const SpawnOverrides& overrides = spawner.Overrides;
  const bool growsByItself = bool(enemy.Find<RandomEquipment>()), isArmed = bool(enemy.Find<NpcEquipment>());
  // An enemy with both components is left alone. One with RandomEquipment but no NpcEquipment
  // still has its built-in weapons scaled, and stops before health and experience.
  if (!overrides.Has(DungeonEnemyScaling::OverrideKey) || (growsByItself && isArmed)) return;
  const auto* given = overrides.Find("preset");
  const auto preset = given ? given->Object.As<EquipmentPreset>() : nullptr;
  if (!preset) return;
  DungeonEnemyScaling::ArmBuiltInWeapons(enemy, *preset);

  const auto ai = enemy.Find<AI>();
  if (growsByItself || !ai || !ai->Health()) return;
  const auto* wanted = overrides.Find("level");
  const float level = wanted ? float(wanted->Int) : 1;
  Health& health = *ai->Health();
  if (!DungeonEnemyScaling::HasFixedHealth(&spawner)) {
    health.MaxValueScaler.Set(LevelScaler, preset->HealthScale(level));
    // Comes after the scaler, so that the enemy starts with all of its new maximum.
    health.SetValue(health.MaxValue());
  }
  ai->ExpScale.Set(ExperienceScaler, preset->ExperienceScale(level));
}
START_UP(BeforeFirstScene, [] { DungeonHooks::EnemySpawned.Add(&FitToLevel); });
}  // namespace

bool DungeonEnemyScaling::HasFixedHealth(Ref<AsyncObjectSpawner> spawner) {
  return spawner && spawner->Overrides.Has(FixedHealthKey);
}

int DungeonEnemyScaling::Physical(std::span<const DamagePair> damages) {
  int sum = 0;
  for (const DamagePair& pair : damages)
    if (pair.Type.Is(DamageType::Physical)) sum += pair.Value;
  return sum;
}

Ptr<WeaponData> DungeonEnemyScaling::ArmBuiltInWeapons(SceneObject& enemy, const EquipmentPreset& preset) {
  const Ptr<WeaponData> weapon = preset.RightArm_Items.RandomOrDefault();
  if (!weapon) return nullptr;
  const int wanted = Physical(weapon->BaseDamage());
  constexpr bool AlsoInactive = true;
  for (const auto& attacker : enemy.FindAllBelow<MeleeAttacker>(AlsoInactive)) {
    const int own = Physical(attacker->Damages);
    // Without physical damage of its own an attack has no base for the ratio below, which would
    // divide by zero.
    if (own <= 0) continue;
    // The factor comes from the physical damage but is applied to each kind. With wanted 60 and
    // own 20, an attack of 20 physical and 10 fire becomes 60 and 30.
    for (DamagePair& pair : attacker->Damages) pair.Value = RoundToInt(float(wanted) * float(pair.Value) / float(own));
  }
  return weapon;
}
