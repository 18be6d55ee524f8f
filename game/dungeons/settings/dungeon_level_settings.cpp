/*
 * Derives the strength of a floor's enemies from the current hero's level and finds the stage that
 * follows another. The EnemyLevelFor overloads form a chain: the one with a stage drops it, the
 * next one reads the hero's level from the save, and the last one evaluates the curve. Nothing is
 * cached, so a hero who levels up changes the next answer.
 */
#include "game/dungeons/settings/dungeon_level_settings.hpp"

#include "engine/data/types.hpp"
#include "engine/math/scalar.hpp"
#include "engine/render/sprite.hpp"
#include "game/dungeons/logic/rooms/enemy_levels.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DungeonLevelSettings);

static int HeroLevel() { return Facade::Storage->CurrentCharacterStorage().Progress.Player.Level.Level(); }

// The stage has no influence here; it is passed for floors that override this method.
int DungeonLevelSettings::EnemyLevelFor(const DungeonLevelStageSettings&, double jitterUnit) const {
  return EnemyLevelFor(jitterUnit);
}

int DungeonLevelSettings::EnemyLevelFor(double jitterUnit) const { return EnemyLevelFor(HeroLevel(), jitterUnit); }

int DungeonLevelSettings::EnemyLevelFor(int playerLevel, double jitterUnit) const {
  const EnemyLevelRule rule{
      .MinLevel = MinEnemiesLevel, .JitterMin = EnemyLevelJitterMin, .JitterMax = EnemyLevelJitterMax};
  // The curve's value is rounded to a whole level before the rule, with its minimum and its jitter
  // bounds of -1 and 2, is applied.
  return EnemyLevels::Level(rule, RoundToInt(EnemyLevelPerPlayerLevel(float(playerLevel))), jitterUnit);
}

int DungeonLevelSettings::EquipmentPresetIndex() const {
  return RoundToInt(EquipmentPresetPerPlayerLevel(float(HeroLevel())));
}

Ref<DungeonLevelStageSettings> DungeonLevelSettings::GetNextStage(Ref<DungeonLevelStageSettings> stage) const {
  if (!stage || Stages.empty()) return nullptr;
  const auto at = std::ranges::find(Stages, stage.Id(), [](auto& one) { return one.Id(); });
  // The last stage yields itself, which the number check below then turns into null: with stages 1
  // to 3, stage 3 gives index min(3, 2) = 2, and 3 isn't 3 + 1. A stage that isn't in the list
  // yields the first one, which passes only if its number follows.
  const size_t next = at == Stages.end() ? 0 : std::min(size_t(at - Stages.begin()) + 1, Stages.size() - 1);
  const Ref<DungeonLevelStageSettings> candidate = Stages[next];
  return candidate && candidate->Stage == stage->Stage + 1 ? candidate : nullptr;
}

void DungeonLevelSettings::Describe(Fields& f) {
  f("dungeon", Dungeon, Fill::Required);
  f("level", Level);
  f("stages", Stages);
  f("minEnemiesLevel", MinEnemiesLevel);
  f("enemyLevelPerPlayerLevel", EnemyLevelPerPlayerLevel);
  f("equipmentPresetPerPlayerLevel", EquipmentPresetPerPlayerLevel);
  f("cardTint", CardTint);
  f("cardImage", CardImage);
}
