/*
 * Answers what an endless floor is asked: which stage to copy, by which rules it gets harder, and
 * which chests, enemy levels and equipment it has. Level and equipment come from the base floor if
 * one is set, otherwise from this floor's own settings. The shared endless rules then turn the
 * level of the first stage into that of the current one.
 */
#include "game/dungeons/endless/dungeon_endless_settings.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"

REGISTER_TYPE(DungeonEndlessSettings);

Ref<DungeonLevelStageSettings> DungeonEndlessSettings::Template() const {
  return Stages.empty() ? nullptr : Ref<DungeonLevelStageSettings>(Stages.front());
}

EndlessSettings DungeonEndlessSettings::Rules() const {
  return {.EnemyLevelsPerStage = _enemyLevelsPerStage, .MaxEnemyLevel = _maxEnemyLevel};
}

// A chest that is always there keeps its odds: it is the prize for the work in its room.
GuardedChestOdds DungeonEndlessSettings::ChestOdds(GuardedChestOdds ofSpot) const {
  constexpr double Certain = 0.999;  // the odds were floats: as doubles, 0.9f and 0.1f add up to just below 1
  // With the override on, a spot with 0.9 and 0.1 keeps its odds, while one with 0.5 and 0.2 gets
  // the floor's 0.3 and 0.1.
  const bool isAlwaysThere = ofSpot.Wooden + ofSpot.Silver > Certain;
  return _overrideGuardedChestOdds && !isAlwaysThere ? GuardedChestOdds{_woodenChestChance, _silverChestChance}
                                                     : ofSpot;
}

int DungeonEndlessSettings::EnemyLevelFor(const DungeonLevelStageSettings& stage, double jitterUnit) const {
  const int first = _baseFloor ? _baseFloor->EnemyLevelFor(jitterUnit) : EnemyLevelFor(jitterUnit);
  // The jitter has already gone into `first`. A stage number below 1 counts as 1.
  return EndlessRules::EnemyLevel(first, std::max(stage.Stage, 1), Rules());
}

int DungeonEndlessSettings::EquipmentPresetIndex() const {
  return _baseFloor ? _baseFloor->EquipmentPresetIndex() : DungeonLevelSettings::EquipmentPresetIndex();
}

void DungeonEndlessSettings::Describe(Fields& f) {
  DungeonLevelSettings::Describe(f);
  f("baseFloor", _baseFloor);
  f("enemyLevelsPerStage", _enemyLevelsPerStage);
  f("maxEnemyLevel", _maxEnemyLevel);
  f("overrideGuardedChestOdds", _overrideGuardedChestOdds);
  f("woodenChestChance", _woodenChestChance);
  f("silverChestChance", _silverChestChance);
}

void DungeonEndlessSettings::Validate(Checker& check) const {
  check.Expect(bool(Template()), "has no stage that the others could copy");
}
