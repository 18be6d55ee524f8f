/*
 * Decides when an enemy may turn or shoot and what it sees, and adjusts the damage it deals. Turns
 * run as a tween in _rotator, where a new turn replaces the last and the blockers end it.
 * ReadyToShoot joins a timer to the search for allies in the line of fire. ApplyOutgoingDamage
 * puts in a fixed hit first, then scales it, and applies the blocks last, so that a fixed hit
 * can't overwrite their zero.
 */
#include "engine/physics/physics.hpp"
#include "engine/tween/tweens.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/damage/shield_bash_tag.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/combat/weapons/ranged/line_of_fire.hpp"
#include "game/combat/weapons/ranged/ranged_weapon.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/attack/kick_tags.hpp"

namespace {
constexpr float TooNearToFaceMetres = 0.1f;
constexpr Vec3 Eyes = Vec3::Up * AI::EyeHeightMetres;
}  // namespace

void AI::HoldAnimator(bool isHeld) {
  StopTurning();
  if (!_animator) return;
  for (int layer = 0; layer < _animator->Animator().LayerCount(); ++layer) _animator->SetHeld(isHeld, layer);
}

bool AI::MayTurn() const {
  return !FinisherHold.IsActive() && !IsFrozenOrPetrified() && !AttacksBlocked() && !TurnsBlocked();
}

void AI::RotateTo(Vec3 position, float duration) {
  if (!MayTurn()) return;
  StopTurning();
  // Each step starts from the rotation reached so far, so the shares compound: with 80 degrees to
  // go, a share of 0.25 leaves 60, and a share of 0.5 after it leaves 30, not 40.
  _rotator = Tweens::Value(this, 0.f, 1.f, duration,
                           [this, position](float share) { TurnTowards(position, Tf().Rotation(), share); });
}

void AI::RotateToTarget(float duration) { RotateToTarget(_targetFinder->Target(), duration); }

void AI::RotateToTarget(Ref<SceneObject> target, float duration) {
  if (!MayTurn() || !target) return;
  StopTurning();
  // The starting rotation is captured once, so a share of 0.5 means half of the whole turn. The
  // target is tested again at each step, as it may be gone by then.
  _rotator = Tweens::Value(this, 0.f, 1.f, duration, [this, target, start = Tf().Rotation()](float share) {
    if (target) TurnTowards(target->Tf().Position(), start, share);
  });
}

void AI::TurnTowards(Vec3 goal, Quat from, float share) {
  const Vec3 way = Flat(goal - Tf().Position());
  // So close to the goal the direction is unsteady, and at zero there is none, so the rotation is
  // kept.
  if (Length(way) >= TooNearToFaceMetres) Tf().SetRotation(Slerp(from, Quat::Look(way), share));
}

bool AI::IsTargetWithin(float metres) const {
  const Ref<SceneObject> target = _targetFinder->Target();
  return target && Distance(target->Tf().Position(), Tf().Position()) <= metres;
}

bool AI::SeesTarget() const {
  const Ref<SceneObject> target = _targetFinder->Target();
  if (!target) return false;
  const Vec3 way = target->Tf().Position() - Tf().Position();
  // Both stand on the same spot, which leaves the ray no direction.
  if (Normalized(way) == Vec3::Zero) return true;
  // Runs from eye height parallel to the line between the two positions, so it ends 1.2 metres
  // above the target's. Only the Default layer blocks the view; characters on other layers don't.
  return !Physics::Ray(Tf().Position() + Eyes, way, Length(way), Layers::Mask({"Default"}), Triggers::Ignore);
}

Ref<RangedWeapon> AI::RangedWeaponInHand() const {
  if (!_npcEquipment) return nullptr;
  // The left hand goes first if both hold a ranged weapon.
  const Ref<RangedWeapon> left = _npcEquipment->LeftArm().Model<RangedWeapon>();
  return left ? left : _npcEquipment->RightArm().Model<RangedWeapon>();
}

bool AI::HasLineOfFire(Ref<RangedWeapon> weapon) const {
  return weapon ? HasLineOfFire(weapon->SpawnPoint(), weapon->ProjectileTemplate()) : HasLineOfFire(nullptr, nullptr);
}

bool AI::HasLineOfFire(Ref<Transform> muzzle, Ref<Projectile> projectile) const {
  const Ref<SceneObject> target = _targetFinder->Target();
  // Without a target, or where friendly fire doesn't concern this faction, no ally can be in the
  // way.
  if (!target || !LineOfFire::FriendlyFire(_faction)) return true;
  const Vec3 origin = muzzle ? muzzle->Position() : Tf().Position() + Eyes;
  return !LineOfFire::IsBlocked(origin, &target->Tf(), LineOfFire::Radius(projectile),
                                _faction.AllyCharacterLayersMask(), &Tf());
}

bool AI::ReadyToShoot(UpdateTimer& timer, float& cooldown, Ref<Transform> muzzle, Ref<Projectile> projectile) {
  if (!timer.IsFired(cooldown)) return false;
  // The projectile counts only together with a muzzle; otherwise the weapon in hand provides both.
  if (muzzle ? HasLineOfFire(muzzle, projectile) : HasLineOfFire()) return true;
  // Written into the caller's own variable, so he has to set the full cooldown again once he has
  // shot.
  cooldown = LineOfFire::RetrySeconds;
  return false;
}

void AI::ApplyOutgoingDamage(DamageValidationEventArgs& args) {
  if (!args.CustomData.Has<KickAttackTag>()) ApplyFixedHit(args);
  args.ModifiedDamage = RoundToInt(float(args.ModifiedDamage) * OutgoingDamageScaler.Multiplier());
  // Only melee is stopped: an arrow already in flight when the block begins keeps its damage.
  if (AttacksBlocked() && IsMeleeBlow(args)) args.ModifiedDamage = 0;
  // A hit without a Sender counts as one on another side and does nothing.
  if (HitsOwnSide() && !(args.Sender && IsOwnSide(args.Sender->Object()))) {
    args.ModifiedDamage = 0;
    FixedDamageTag::Limit(args, 0);
  }
}

void AI::ApplyFixedHit(DamageValidationEventArgs& args) const {
  // Wins over FixedHitAmount if both are set. It leaves out every tick, the amount only Dot ticks,
  // so another kind of tick can still get the amount.
  if (FixedHitDamage && !args.CustomData.Has<TickDamageType>()) {
    const DamagePair fixed = FixedHitDamage();
    args.ModifiedDamage = fixed.Value;
    if (!args.CustomData.Has<ShieldBashTag>()) args.CustomData.Replace(fixed.Type);
  } else if (FixedHitAmount && !IsDamageOverTimeTick(args.CustomData)) {
    args.ModifiedDamage = ShareOfHit(FixedHitAmount(), args);
  }
}

// Splits the amount in proportion to the weapon's direct damages. With 30 of one type and 10 of
// another, an amount of 20 gives 15 and 5. Each share is rounded by itself, so the sum may be
// slightly off.
int AI::ShareOfHit(int amount, const DamageValidationEventArgs& args) {
  const Ref<Weapon> weapon = WeaponBehind(args.Damager);
  const DamageType* kind = args.CustomData.Get<DamageType>();
  if (!weapon || !kind) return amount;

  int total = 0, ofThisKind = 0;
  for (const DamagePair& pair : weapon->ModifiedDamages()) {
    // Counting these in the total would shrink the shares of the direct hits.
    if (pair.Type.IsStatusEffectOverTime()) continue;
    total += pair.Value;
    if (pair.Type == *kind) ofThisKind += pair.Value;
  }
  // A type that the weapon doesn't deal directly gets the full amount, and a total of 0 is never
  // divided by.
  return total < 1 || ofThisKind <= 0 ? amount : RoundToInt(float(amount) * float(ofThisKind) / float(total));
}

Ref<Weapon> AI::WeaponBehind(Ref<SceneObject> damager) {
  if (!damager) return nullptr;
  if (auto weapon = damager->Find<Weapon>()) return weapon;
  const Ref<Projectile> projectile = damager->Find<Projectile>();
  return projectile ? projectile->Weapon : nullptr;
}

bool AI::IsOwnSide(const SceneObject& target) const {
  // Searched upwards, since the object that was hit may lie below the one that has the faction.
  const Ref<IFactionProvider> provider = target.FindAbove<IFactionProvider>();
  return provider && provider->Faction() == _faction;
}

bool AI::IsMeleeBlow(const DamageValidationEventArgs& args) {
  // Ticks are left out even if a melee weapon causes them, so they go on hurting while attacks are
  // blocked.
  return args.Damager && !args.CustomData.Has<TickDamageType>() &&
         (args.Damager->Find<MeleeWeapon>() || args.Damager->Find<MeleeAttacker>());
}

// Narrower than Has with the bare type, which accepts other ticks too.
bool AI::IsDamageOverTimeTick(const Tags& hit) { return hit.Has(TickDamageType::Dot); }
