#include "game/mechanics/follow_up/weapon_blow.hpp"

#include "engine/physics/collider.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/mechanics/follow_up/follow_up_hits.hpp"
#include "game/mechanics/follow_up/weapon_hit_fx.hpp"

void WeaponBlow::Aim(const HealthBase& target) {
  if (!_at) _at = PointOn(target, _from);
}

void WeaponBlow::Landed(HealthBase& target, const DamageValidationEventArgs& result) {
  if (!_hasLanded && result.ModifiedDamage > 0) {
    _hasLanded = true;
    Aim(target);
    Play(target);
  }
  if (!_hasPushed && !target.IsAlive() && _look.CorpsePush != Vec3::Zero) {
    _hasPushed = true;
    FollowUpHits::PushCorpse(&target, _look.CorpsePush);
  }
}

HitPointInfo WeaponBlow::PointOn(const HealthBase& target, Vec3 from) {
  constexpr float ChestHeight = 1, Least = 1e-6f;
  const Vec3 chest = target.Tf().Position() + Vec3::Up * ChestHeight;
  const auto collider = target.Find<Collider>();
  const Bounds body = collider && collider->Enabled() ? collider->WorldBounds() : Bounds{chest, chest};
  Vec3 into = Flat(body.Center() - from);
  if (LengthSquared(into) < Least) into = target.Tf().Forward();  // the blow comes from right above or below
  return {body.Closest({from.X, body.Center().Y, from.Z}), -Normalized(into)};
}

void WeaponBlow::Play(const HealthBase& target) const {
  const auto character = target.FindAbove<CharacterBase>();
  if (!_weapon || !character) return;
  if (_look.PlaysSound) SoundManager::PlaySfx(_at->Point, _weapon->HitSfxOn(character));
  const auto* health = As<const Health>(&target);
  if (_look.ShowsEffect && health && MeleeWeapon::ShowsFleshHit(*character))
    WeaponHitFx::Spawn(_weapon->FleshHitVfxOn(*health).Get(), _at->Point, -_at->Normal);
}
