/*
 * Makes a projectile poisonous: its hits apply one set of statuses, and the patches its drops
 * leave behind apply another. Handlers are attached to the projectile and to effects spawned
 * later, so this has to happen before it flies.
 */
#include "game/enemies/beasts/venom.hpp"

#include "game/combat/projectiles/extensions/proj_ex_explosive.hpp"
#include "game/combat/projectiles/particles_collision_spawner.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/ranged/ranged_weapon.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/quests/scripts/damage_trigger.hpp"

namespace {
void PoisonPatchesOf(SceneObject& effect, LayerMask victims, const ElementalDamages::Components& statuses) {
  const Ref<ParticlesCollisionSpawner> drops = effect.FindBelow<ParticlesCollisionSpawner>();
  if (!drops) return;
  // Patches appear later, so the handler holds its own copies of mask and statuses.
  drops->SpawnedInstance.Add(drops.Get(), [victims, statuses](SceneObject& patch) {
    patch.FindBelow<DamageTrigger>()->Initialize(victims, statuses);
  });
}
}  // namespace

void Envenom(Projectile& projectile, AI& owner, const Venom& venom) {
  const bool isAlly = owner.Faction() == Faction::Humans;
  RangedWeapon::InitializeProjectile(projectile, nullptr, &owner.Object(), nullptr, nullptr, isAlly);
  projectile.Hit.Add(&projectile, [&projectile, venom](const HitInfo& hit) {
    // With a null damager the statuses still apply, but nobody is credited.
    IDamager* const damager = venom.CreditsOwner ? &projectile : nullptr;
    for (auto status : venom.OnHit)
      if (status && hit.Collider) status->ApplyEffectTo(hit.Collider->Object(), damager);
  });

  auto poisonPatches = [victims = owner.Faction().EnemyControllerLayersMask(), venom](SceneObject& effect) {
    PoisonPatchesOf(effect, victims, venom.InPatches);
  };
  // Covers drops that are already part of the projectile; the handler below covers those in
  // effects its explosion spawns.
  poisonPatches(projectile.Object());
  if (const Ref<ProjEx_Explosive> explosive = projectile.Find<ProjEx_Explosive>())
    explosive->VfxSpawned.Add(&projectile, poisonPatches);
}
