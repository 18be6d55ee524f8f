/*
 * Opens a heavy attack on the weapon, applies it to the victim's own collider alone and closes it
 * again, all within one call.
 */
#include "game/masteries/moves/finishers/precise_blow.hpp"

#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/ai.hpp"

void PreciseBlow::Strike(MeleeWeapon& weapon, const AI& victim, float damageScale, Tags hitData) {
  constexpr float SwingSeconds = 1;
  const Ref<Collider> body = victim.Controller();
  if (!body) return;
  weapon.StartAttack(SwingSeconds, WeaponData::AttackType::Heavy, nullptr, {}, {}, {});
  weapon.SetAttackModifiers(damageScale, std::move(hitData));
  // Runs when the function is left, thus after HitColliders: the damage scale must return to 1, or
  // later attacks would inherit the finisher's.
  const Finally sheathe{[held = Ref<MeleeWeapon>(&weapon)] {  // a Ref, in case a handler of the hit unequips the weapon
    if (!held) return;
    held->SetAttackModifiers(1);
    held->StopAttack();
  }};
  weapon.HitColliders({&body, 1}, WeaponData::AttackType::Heavy);
}
