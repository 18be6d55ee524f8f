// The endless floor of a dungeon. All its stages have the settings of the first one, but each has other rooms and
// stronger enemies.
#pragma once
#include "game/dungeons/logic/rooms/guarded_chests.hpp"
#include "game/dungeons/logic/week/endless.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"

class DungeonEndlessSettings : public DungeonLevelSettings {
 public:
  bool IsEndless() const override { return true; }
  Ref<DungeonLevelStageSettings> Template() const;
  EndlessSettings Rules() const;
  GuardedChestOdds ChestOdds(GuardedChestOdds ofSpot) const;  // the floor's own odds, or those of the spot

  using DungeonLevelSettings::EnemyLevelFor;
  int EnemyLevelFor(const DungeonLevelStageSettings& stage, double jitterUnit) const override;
  int EquipmentPresetIndex() const override;

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  // Sets the enemy level of the first stage, and the enemies' equipment. Null: this floor does.
  Ref<DungeonLevelSettings> _baseFloor;
  int _enemyLevelsPerStage = 1;
  int _maxEnemyLevel = 0;  // below 1: no limit
  bool _overrideGuardedChestOdds = false;
  float _woodenChestChance = 0.3f, _silverChestChance = 0.1f;
};
