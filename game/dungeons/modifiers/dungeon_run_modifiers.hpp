// Picks the boons and banes of the dungeons' floors for this cycle, and applies those of the current floor to the hero
// and his enemies.
#pragma once
#include <string>

#include "engine/core/table.hpp"
#include "game/combat/health/health_base.hpp"
#include "game/dungeons/hooks/services/i_dungeon_modifiers.hpp"
#include "game/dungeons/modifiers/floor_effects.hpp"

class AI;
class AsyncObjectSpawner;
class DungeonFloorModifierPool;
class Player;
struct DayPlan;
enum class RunEndReason;

class DungeonRunModifiers : public Entity, public IDungeonModifiers {
 public:
  static constexpr SourceKey ScalerKey{"dungeon-modifier"};
  static inline Ref<DungeonRunModifiers> Instance;

  Task<> PrepareAsync(Ref<DungeonSettings> dungeon) override;
  const std::vector<PickedModifier>& ForFloor(Ref<DungeonSettings> dungeon, int floor) override;
  static int TrapDevicesOnFloor(const DayPlan& week, int floor);  // traps that can hurt enemies near them

  Task<> BeginStageAsync(Ref<DungeonLevelStageSettings> stage) override;
  const std::vector<PickedModifier>& Active() const override { return _active; }
  float EnemyGoldScale() const { return _effects.EnemyGold; }  // for enemy gold that drops without a kill

  // For developers
  static std::string Describe(std::span<const PickedModifier> picks);  // in one line
  void Try(std::string_view id);  // replaces the floor's modifiers by this one of the dungeon's pool

  static void Boot();

 private:
  void Play(std::vector<PickedModifier> modifiers, const DungeonFloorModifierPool* pool);
  void Clear();

  void OnRunStarted(DungeonLevelStageSettings&) { StrengthenHero(); }
  void OnRunEnded(Ref<DungeonLevelStageSettings>, RunEndReason) { Clear(); }
  void OnEnemySpawned(AsyncObjectSpawner& spawner, SceneObject& enemy);
  void StrengthenHero();
  void StrengthenEnemy(AI& enemy, bool keepsHealth);

  void ValidatePlayerDamage(DamageValidationEventArgs& hit) const;
  void ValidateEnemyDamage(DamageValidationEventArgs& hit) const;
  void CurseBlow(const DamageTakenEventArgs& hit) const;

  Table<std::string, std::vector<PickedModifier>> _rolls;  // by dungeon, week and floor; kept until the game ends

  std::vector<PickedModifier> _active;
  FloorEffects _effects;
  Ref<Player> _appliedPlayer;
  Subscription _blows;
};
