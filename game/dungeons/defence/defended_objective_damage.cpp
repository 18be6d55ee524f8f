/*
 * Adds a damage check to a health that reduces hits counted as the player's to 0 and leaves others
 * unchanged; a null health is ignored.
 */
#include "game/dungeons/defence/defended_objective_damage.hpp"

#include "game/dungeons/run/evidence/dungeon_kill_attribution.hpp"

void DefendedObjectiveDamage::IgnoreHeroSide(Ref<HealthBase> health) {
  if (health) health->DamageValidation.Set(Id, health.Get(), &IgnoreHeroSideHit);
}

void DefendedObjectiveDamage::IgnoreHeroSideHit(DamageValidationEventArgs& hit) {
  if (DungeonKillAttribution::IsPlayerHit(hit)) hit.ModifiedDamage = 0;
}
