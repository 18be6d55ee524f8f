/*
 * Names the way an enemy was killed by a chain of checks in which the first match wins. KillMethod
 * sorts out traps, then looks at the root object of the damage: one under the player leads on to
 * PlayerKillMethod, one of the human faction is an ally.
 */
#include "game/statistics/kill_method.hpp"

#include "game/combat/damage/damage_origin.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/combat/weapons/weapon_tags.hpp"
#include "game/dungeons/run/evidence/dungeon_kill_attribution.hpp"
#include "game/enemies/framework/faction.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

// An empty name means no listed element, and PlayerKillMethod then goes on to its next check.
static std::string_view NameOfElement(DungeonElement element) {
  switch (element) {
    case DungeonElement::Fire: return "fire";
    case DungeonElement::Cold: return "cold";
    case DungeonElement::Lightning: return "electro";
    case DungeonElement::Air: return "air";
    case DungeonElement::Earth: return "earth";
    default: return {};
  }
}

// Separate from the method's name, because an arrow with fire damage is named "fire" and is still
// a projectile.
bool IsByProjectile(const DamageTakenEventArgs& args) { return args.Damager && args.Damager->Find<Projectile>(); }

std::string_view KillMethod(const DamageTakenEventArgs& args) {
  if (DungeonKillAttribution::ClassifyKiller(args).Killer == KillerClass::Trap) return "trap";
  const Ref<SceneObject> root = DamageOrigin::RootOf(args);
  if (!root) return "other";
  if (Facade::Player && root->Tf().IsUnder(Facade::Player->Tf())) return PlayerKillMethod(args);
  const auto side = root->Find<IFactionProvider>();
  return side && side->Faction() == Faction::Humans ? "ally" : "other";
}

// The order decides mixed cases: a thrown spear stays "spear_throw" whatever its element, and an
// arrow counts as "arrow" only without one.
std::string_view PlayerKillMethod(const DamageTakenEventArgs& args) {
  if (args.CustomData().Has<SpearThrowId>()) return "spear_throw";
  if (args.CustomData().Has<KickAttackTag>()) return "kick";
  if (const auto element = NameOfElement(DungeonKillAttribution::ElementOf(args)); !element.empty()) return element;
  if (IsByProjectile(args)) return "arrow";
  return args.Damager && args.Damager->Find<MeleeWeapon>() ? "melee" : "other";
}
