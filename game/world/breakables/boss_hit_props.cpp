/*
 * Registers the props that bosses break, and sets the damage to zero for hits that come from no
 * boss.
 */
#include "game/world/breakables/boss_hit_props.hpp"

#include "engine/data/types.hpp"
#include "game/enemies/framework/boss.hpp"

REGISTER_TYPE(BossHitDestructible);
REGISTER_TYPE(BossHitFragile);

void BossHitDestructible::OnCreated() {
  _health->DamageValidation.Add(DamageValidationId::BossDestructible, this, [](DamageValidationEventArgs& hit) {
    // A hit without an owner counts only if it carries the tag.
    const bool isFromBoss = hit.CustomData.Has<BossHitTag>() || (hit.Owner && hit.Owner->Find<IBoss>());
    if (!isFromBoss) hit.ModifiedDamage = 0;
  });
}
