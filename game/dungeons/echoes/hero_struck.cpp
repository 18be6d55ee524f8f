/*
 * Sets the damage of each hit to 0 while it is validated, but calls `struck` only if its owner
 * belongs to a player.
 */
#include "game/dungeons/echoes/hero_struck.hpp"

#include "game/player/player.hpp"

void ListenToHeroStrikes(Health& hitbox, Callback<void()> struck) {
  hitbox.SetShowDamagePopups(false);
  hitbox.DamageValidation.Set(DamageValidationId::LastSelf, &hitbox, [struck](DamageValidationEventArgs& hit) {
    hit.ModifiedDamage = 0;
    if (hit.Owner && hit.Owner->FindAbove<Player>()) struck();
  });
}
