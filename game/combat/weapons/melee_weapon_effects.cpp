// The effects and sounds of a blow, and how it throws the ragdolls of killed targets.
#include "engine/physics/rigid_body.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/character/character_body.hpp"
#include "game/combat/feedback/blood_splash_provider.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/effects/swing_trail.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/props/surfaces/ground_material_provider.hpp"
#include "game/props/surfaces/weapon_hit_fx_preset.hpp"

namespace {
constexpr double FleshVfxSeconds = 8, GroundVfxSeconds = 2;
constexpr float MostThrowSpeed = 25, TrailReachSquared = 2;
}  // namespace

Ref<AudioEffect> MeleeWeapon::HitSfxOf(const CharacterBase& character, Ref<AudioEffect> fleshSfx) {
  const CharacterBody& body = character.Body();
  if (body.MeleeHitSfx) return body.MeleeHitSfx;
  return body.BloodOnMeleeHit ? fleshSfx : nullptr;
}

Ref<AudioEffect> MeleeWeapon::HitSfxOn(Ref<CharacterBase> character) const {
  return character ? HitSfxOf(*character, _hitFleshSfx) : nullptr;
}

bool MeleeWeapon::ShowsFleshHit(const CharacterBase& character) { return character.Body().BloodOnMeleeHit; }

Ref<Template> MeleeWeapon::FleshHitVfxOn(const Health& hp) const {
  auto own = hp.Find<BloodSplashProvider>();
  return own && own->BloodSplashPrefab ? own->BloodSplashPrefab : _hitFleshVfx;
}

void MeleeWeapon::HitFleshVfx(const HitPointInfo& hitPoint, Ref<Template> effect) const {
  if (!effect) effect = _hitFleshVfx;
  Effects::Play(effect, {hitPoint.Point, Quat::Look(-hitPoint.Normal)}, FleshVfxSeconds);
}

void MeleeWeapon::PlayEnvironmentHitFx(const Collider& other, const HitPointInfo& hitPoint) const {
  if (!_hitFxPreset) return;
  const auto [sound, effect] = _hitFxPreset->TryGetPair(other.FindAbove<GroundMaterialProvider>());
  SoundManager::PlaySfx(hitPoint.Point, sound).Detach();
  if (effect.IsSet())
    Effects::Play(effect.Key(), {hitPoint.Point, Quat::Look(hitPoint.Normal, Vec3::Forward)}, GroundVfxSeconds)
        .Detach();
}

void MeleeWeapon::ApplyImpulseTo(const Health& hp) const {
  const auto bodies = Projectile::TryGetRagdoll(hp);
  Vec3 force = ClampLength(_tipCachedVelocity, MostThrowSpeed);

  const ItemCategory category = _data ? _data->ItemCategory() : ItemCategory::None;
  if (category.Is(ItemCategory::GreatSword)) force *= 0.5f;
  if (category.Is(ItemCategory::Shield) || category.Is(ItemCategory::GreatMace) ||
      category.Is(ItemCategory::GreatSword)) {
    for (auto body : bodies)
      if (body) body->AddForceAt(force, Tf().Position(), ForceMode::Impulse);
    return;
  }

  auto trail = Find<SwingTrail>();
  if (!trail) return;
  for (auto body : bodies) {  // only the limbs that the blade came near
    auto collider = body ? body->Find<Collider>() : nullptr;
    if (!collider || collider->Tf().Scale() == Vec3::Zero) continue;  // a limb that was cut off has no size
    auto isNear = [&](Vec3 vertex) {
      return LengthSquared(collider->ClosestPoint(vertex) - vertex) < TrailReachSquared;
    };
    // A push at the vertex, which may be 1.4 m away, would spin a light limb so fast that the whole body flies off.
    if (auto vertex = trail->FindVertex(isNear))
      body->AddForceAt(force, collider->ClosestPoint(*vertex), ForceMode::Impulse);
  }
}
