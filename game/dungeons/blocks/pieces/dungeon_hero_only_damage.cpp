/*
 * Adds a damage validator that sets a hit to zero if its owner has an AI above it. Hits without an
 * owner keep their damage.
 */
#include "game/dungeons/blocks/pieces/dungeon_hero_only_damage.hpp"

#include "game/combat/health/health.hpp"
#include "game/enemies/framework/ai.hpp"

REGISTER_TYPE(DungeonHeroOnlyDamage);

void DungeonHeroOnlyDamage::Describe(Fields& f) { f("health", _health, Fill::Self); }

void DungeonHeroOnlyDamage::OnCreated() {
  if (_health) Protect(*_health);
}

void DungeonHeroOnlyDamage::Protect(Health& health) {
  constexpr auto Id = DamageValidationId::SecondSelf;
  // The id marks a health as protected, so a repeated call adds no second handler.
  if (health.DamageValidation.Has(Id)) return;
  health.DamageValidation.Add(Id, &health, [](DamageValidationEventArgs& hit) {
    if (hit.Owner && hit.Owner->FindAbove<AI>()) hit.ModifiedDamage = 0;
  });
}
