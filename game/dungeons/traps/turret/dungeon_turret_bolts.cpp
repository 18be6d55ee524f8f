/*
 * Fires the turret's volleys and follows each bolt to its end. Fire has Shoot launch a clone of
 * the loaded template from each usable spout, and the clone carries its turret in its damage data,
 * where ValidateHit finds it again. A hit goes to OnShotHit, which notes the trap and applies the
 * elemental effect. Expire runs beside the flight and ends a bolt that has landed nowhere within
 * its range.
 */
#include "engine/scene/clone.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/projectiles/extensions/proj_ex_explosive.hpp"
#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/hooks/dungeon_trap_blockable.hpp"
#include "game/dungeons/run/evidence/recent_hits.hpp"
#include "game/dungeons/traps/dungeon_trap_marker.hpp"
#include "game/dungeons/traps/rules/dungeon_hit_feedback.hpp"
#include "game/dungeons/traps/turret/dungeon_turret.hpp"

namespace {
// What a bolt flies through.
LayerMask NoObstacles() {
  return Layers::Mask({"invulnerable-player", "player-weapon", "enemy-weapon", "interactable-non-collide", "ragdoll",
                       "Ignore Raycast", "UI", "TransparentFX", "Water", "WaterExcluder", "DungeonOverlay",
                       "DungeonBlockCollider", "blob-shadow-mask", "blob-shadow", "gameplay-ui", "loading-screen"});
}
}  // namespace

void DungeonTurret::Fire() {
  constexpr float MinFlatSqrLength = 0.001f;
  const Ptr<::Template> bolt = _shot.Result();
  // Without a template the volley is dropped, along with its sound.
  if (!bolt) return;
  SoundManager::PlaySfx(Tf().Position(), _fireSfx);
  // A spout that points almost straight up or down has no usable flat direction and doesn't fire.
  // The limit is a squared length, so it stands for a length of about 0.03.
  for (const auto& spout : _spouts)
    if (const Vec3 ahead = Flat(spout->Forward()); LengthSquared(ahead) >= MinFlatSqrLength)
      Shoot(*bolt, *spout, Normalized(ahead));
}

void DungeonTurret::Shoot(const ::Template& bolt, const Transform& spout, Vec3 way) {
  const auto made = Clone(bolt.Root(), Place::At(spout.Position(), spout.Rotation())).Find<Projectile>();
  const auto marker = Find<DungeonTrapMarker>();
  made->GravityScale = 0;
  // The mask names what is flown through, so its inverse is what the bolt can hit.
  made->Layers = ~NoObstacles();
  made->Damage = {{.Type = DamageType::Pierce, .Value = Scaled(_physicalDamage)}};
  made->CustomDamageData.Add(this);
  if (marker) made->CustomDamageData.Add(marker);
  made->CustomDamageData.Add(DungeonTrapBlockable{way, &Object()});
  made->Hit.Add(this, [this, made](const HitInfo& hit) { OnShotHit(*made, hit); });
  made->Shoot(way * _boltSpeed);
  // Without gravity the speed stays as launched, so time can stand for distance: a range of 14 at
  // speed 7 gives 2 seconds.
  Expire(*made, _range / _boltSpeed).Detach();
}

bool DungeonTurret::ValidateHit(Projectile& projectile, const CastHit&) {
  // Compares with the turret that Shoot stored in the bolt, so bolts of another turret are
  // accepted here.
  return projectile.CustomDamageData.Get<DungeonTurret>() != this;
}

Task<> DungeonTurret::Expire(Projectile& bolt, float seconds) {
  co_await Wait::Until(&bolt, [&bolt, seconds] { return bolt.HasLanded() || bolt.FlightTime() >= seconds; });
  if (bolt.HasLanded() || !bolt.Enabled()) co_return;
  // An explosive bolt goes off at the end of its range, while a plain one just vanishes.
  if (const auto explosive = bolt.Find<ProjEx_Explosive>()) {
    bolt.SetEnabled(false);
    explosive->Explode();
  } else {
    bolt.Object().Destroy();
  }
}

void DungeonTurret::OnShotHit(Projectile& bolt, const HitInfo& hit) const {
  // The collider may sit on a child of the object that has the health, hence the search upwards.
  // Walls and other things without health end here.
  const auto target = hit.Collider ? hit.Collider->FindAbove<Health>() : nullptr;
  if (!target || target == _health) return;
  // Comes before the check for life, so that a target killed by this very hit still has the trap
  // noted against it.
  if (const auto marker = Find<DungeonTrapMarker>(); marker && DungeonHooks::IsRunActive())
    DungeonRunEvents::NoteTrapHit(*target, marker);
  if (!target->IsAlive() || !_damager) return;
  _damager->ApplyEffectTo(target->Object(), &bolt);
  DungeonHitFeedback::Play(_damager, hit.Point);
}
