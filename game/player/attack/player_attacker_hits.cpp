// What happens while a blade swings: which targets it hits, and how the hero reacts.
#include "engine/camera/impulse.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/damage/damageable_trigger.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/masteries/warfare/warfare_mastery_data.hpp"
#include "game/mechanics/follow_up_hit_tag.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr Name RecoilRight = "straight_sword_main_recoil_01", RecoilLeft = "straight_sword_main_recoil_01 0";
constexpr float HitShake = 0.01f, RecoilShake = 0.05f;
constexpr double HitStopPause = 0.1;  // seconds between two hit stops, so that a sweep through a crowd doesn't stutter
constexpr float FloorUpwardness = 0.5f;
constexpr float FollowThroughHeight = 1.5f;

bool RecoilsOffWalls(const WeaponData& data, WeaponData::AttackType type) {
  return type == WeaponData::AttackType::Heavy ? data.RecoilOnEnvHitHeavy() : data.RecoilOnEnvHitLight();
}

bool FightsInCloseQuarters() {
  const auto warfare = Facade::GetMasteryData<WarfareMasteryData>();
  return warfare && warfare->CloseQuarters->IsActive();
}
}  // namespace

void PlayerAttacker::BeginSwing(Weapon& weapon, AttackType attackType, const AnimationTags& tags) {
  weapon.StartAttack(SwingSeconds, attackType, {this, &PlayerAttacker::OnWeaponHits}, _targetLayers, {}, tags);
}

// A fast blade may pass through its target between two frames, so at the end it strikes what is in front of the hero.
void PlayerAttacker::EndSwing(Weapon& weapon) {
  auto* blade = As<MeleeWeapon>(&weapon);
  const bool isStowed = weapon.Slot() && !weapon.Slot()->IsActive();
  if (blade && blade->Data()->UseFallbackAttacker() && !isStowed) {
    auto strike = [blade](MeleeAttacker::Colliders found) { return blade->HitColliders(found, blade->AttackType()); };
    _fallbackMeleeAttacker->HitColliders({.HitDelegate = strike, .TargetLayers = _targetLayers});
  }
  weapon.StopAttack();
}

void PlayerAttacker::FinishSwing(Weapon& weapon, Ref<Weapon> other, bool isDoubleStrike) {
  if (isDoubleStrike)
    FollowThrough(As<MeleeWeapon>(&weapon), other.As<MeleeWeapon>(), Tf().Position(), _doubleStrikeReach,
                  _targetLayers);
  EndSwing(weapon);
  HitEventPlayed.RaiseLogged(weapon);
}

int PlayerAttacker::FollowThrough(Ref<MeleeWeapon> blade, Ref<MeleeWeapon> other, Vec3 origin, float reach,
                                  LayerMask layers) {
  if (!blade || !other || blade == other || !blade->IsSwinging()) return 0;
  int hits = 0;
  const std::vector<Ref<Health>> struck(other->HitThisSwing().begin(), other->HitThisSwing().end());
  for (Ref<Health> health : struck) {
    if (!health || !health->IsAlive() || blade->HasHit(health)) continue;
    const Vec3 offset = health->Tf().Position() - origin;
    if (Length(Flat(offset)) > reach || std::abs(offset.Y) >= FollowThroughHeight) continue;
    if (const Ref<Collider> body = TargetColliderOf(*health, layers))
      hits += blade->HitColliders({&body, 1}, blade->AttackType());
  }
  return hits;
}

Ref<Collider> PlayerAttacker::TargetColliderOf(const Health& health, LayerMask layers) {
  for (Ref<Collider> collider : health.FindAllBelow<Collider>())
    if (collider->Enabled() && layers.Has(collider->Object().Layer()) &&
        (!collider->IsTrigger() || collider->Find<DamageableTrigger>()))
      return collider;
  return nullptr;
}

void PlayerAttacker::ResetWeaponAnimations() {
  for (Hand hand : {Hand::Right, Hand::Left})
    if (auto blade = HandWeapon(hand).As<MeleeWeapon>()) blade->ResetAnimation();
}

void PlayerAttacker::OnWeaponHits(const Weapon::HitArgs& hit) {
  Guarded(this, [&] { SelfImpact(hit); });
  OnHit.Raise(hit);
}

void PlayerAttacker::SelfImpact(const Weapon::HitArgs& hit) {
  if (!hit.Weapon || hit.CustomData == Weapon::HitArgs::HitCollidersCall || hit.Damager.As<Projectile>()) return;
  const WeaponData& data = *hit.Weapon->Data();

  const bool isWall = hit.HitEnv() && Dot(hit.HitPoint.Normal, Vec3::Up) < FloorUpwardness;
  if (isWall && !_player->Equipment().IsRanged() && RecoilsOffWalls(data, _last.AttackType) &&
      (_last.AttackType == AttackType::Heavy || !FightsInCloseQuarters())) {
    RecoilFromEnvironment(hit.Weapon);
    return;
  }

  _cameraImpulse->Fire(HitShake);
  if (!hit.HitEnv() && Time::Now() - _lastHitStopTime >= HitStopPause) HitStop(data.HitStopDuration()).Detach();
}

Task<> PlayerAttacker::HitStop(float seconds) {
  _lastHitStopTime = Time::Now() + seconds;
  Animator().SpeedScaler.Set("hit-stop", 0);
  Finally resume{[&] { Animator().SpeedScaler.Remove("hit-stop"); }};
  co_await Wait::Seconds(seconds, this);
}

void PlayerAttacker::RecoilFromEnvironment(Ref<Weapon> weapon) {
  if (weapon) EndSwing(*weapon);  // what stands in front of the wall is struck all the same
  KnockBack(weapon);
  if (_last.Weapon) _last.Weapon->ResetAnimation();
}

void PlayerAttacker::KnockBack(Ref<Weapon> weapon) {
  ResetCached();
  if (weapon) weapon->StopAttack();
  Animator().Play(
      {.Animation = _last.Hand == Hand::Right ? RecoilRight : RecoilLeft, .LockLayer = true, .IgnoreLocked = true});
  _cameraImpulse->Fire(RecoilShake);
}

void PlayerAttacker::EnvHitKnockBack() {
  if (_player->Equipment().IsRanged() || !_last.Weapon) return;
  if (RecoilsOffWalls(*_last.Weapon->Data(), _last.AttackType)) RecoilFromEnvironment(_last.Weapon);
}

void PlayerAttacker::Blocked(DamageValidationEventArgs& args) {
  if (args.CustomData.Has<FollowUpHitTag>() || KnocksShieldAside(args)) return;
  if (args.Damager) {
    if (args.Damager->Find<Projectile>() || args.Damager->Find<RangedWeapon>()) return;
    Ref<Weapon> blade = args.Damager->Find<MeleeWeapon>();
    if (!blade) blade = _last.Weapon;
    if (blade && blade->Data() && !blade->Data()->RecoilOnAttackBlocked()) return;
  }
  if (Animator().IsNot("unbreakable") && !_player->Stats().IsHeavyMass()) KnockBack(_last.Weapon);
}

bool PlayerAttacker::KnocksShieldAside(const DamageValidationEventArgs& args) {
  const auto* tags = args.CustomData.Get<AnimationTags>();
  return tags && tags->Has(AnimationTags::Tag::ShieldBreak);
}
