/*
 * Returns the modifiers to neutral: factors become 1, which leaves a multiplied number unchanged,
 * and texts and lists become empty.
 */
#include "game/dungeons/hooks/dungeon_stat_hooks.hpp"

#include "engine/core/start_up.hpp"

START_UP(ResetStatics, &DungeonStatHooks::ResetAll);

void DungeonStatHooks::ResetAll() {
  PotionHealScale = SkillCooldownScale = PlayerDamageDealtScale = EnemyDamageDealtScale = 1;
  SkillCooldownSource = PlayerDamageDealtSource = {};
  TrapMinimumDamage = 0;
  EnemyDamageDealtSources.clear();
  FloorModifiers.clear();
}
