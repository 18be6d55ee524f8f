/*
 * Derives the reports of kills and kicks from the damage event alone: Weapon names the blades that
 * struck, the victim its AI.
 */
#include "game/player/attack/attack_outcomes.hpp"

#include "game/combat/weapons/weapon.hpp"
#include "game/enemies/framework/ai.hpp"

EnemyKill::EnemyKill(Ref<AI> enemy, const DamageTakenEventArgs& hit)
    : Enemy(enemy),
      Hit(hit),
      Weapon(::Weapon::Striking(hit)),
      OtherWeapon(hit.ValidationArgs ? ::Weapon::OtherStriking(*hit.ValidationArgs) : nullptr) {}

Ref<AI> KickHit::Enemy() const { return Hit.Sender ? Hit.Sender->Find<AI>() : nullptr; }
