/*
 * Works out what the hero's guard does to one hit and writes the outcome into its ModifiedDamage
 * and tags. Run decides whether the hit is blocked, finds the items that take it, lets a
 * projectile be deflected or stopped, charges stamina, plays the reaction, reduces the damage and
 * announces the block. Later steps read what earlier ones left in members such as _shield, _stop,
 * _isFree and _isHeld, so their order matters. The blocker remembers decisions by attacker for the
 * frame, so several hits of one attack share an answer and are charged once.
 */
#include "game/player/defence/block_resolution.hpp"

#include "engine/camera/impulse.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/shield.hpp"
#include "game/dungeons/hooks/dungeon_trap_blockable.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/defense/defense_mastery_data.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/services/achievements/achievement_id_data.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr Name ShieldArmJoltState = "Armed-Shield-Block-GetHit2-LeftHandAdditive";
constexpr int AdditiveLayer = 2;
constexpr float ReactionCrossFade = 0.05f;
constexpr float MostShake = 0.1f;

bool TouchesShield(const HitInfo* contact) {
  return contact && contact->Collider && contact->Collider->FindAbove<Shield>();
}

float ReductionOf(PlayerEquipmentSlot* slot) {
  const Ref<WeaponData> weapon = slot ? slot->HeldWeaponData() : nullptr;
  return weapon ? weapon->BlockDamageReduction(*slot) : 0;
}
}  // namespace

// _attacker is the key to what the blocker remembers in this frame: the damager with the owner, or
// the trap in the damager's place if there is none. _struckShield can be true only for
// projectiles.
PlayerBlocker::Resolution::Resolution(PlayerBlocker& blocker, DamageValidationEventArgs& hit)
    : _blocker(blocker),
      _player(*blocker._player),
      _equipment(_player.Equipment()),
      _hit(hit),
      _projectile(hit.Damager ? hit.Damager->Find<Projectile>() : nullptr),
      _trap(hit.CustomData.Get<DungeonTrapBlockable>()),
      _attacker(hit.Damager || !_trap ? hit.Damager : _trap->Trap, hit.Owner),
      _struckShield(_projectile && TouchesShield(hit.CustomData.Get<HitInfo>())) {}

void PlayerBlocker::Resolution::Run() {
  if (_player.IsFrozenOrPetrified()) return;
  if (const auto* type = _hit.CustomData.Get<DamageType>(); type && type->IsDamageOverTime()) {
    StopDamageOverTime(*type);
    return;
  }
  // The order matters, since IsBrokenByKick also tags the hit and plays the break. An unblockable
  // kick passes without those effects.
  if (IsUnblockable() || IsBrokenByKick()) return;

  // A later hit from the same attacker reuses the answer, blocked or not. Calling Decide again
  // would roll the automatic block anew and could shake the camera twice.
  const std::optional<bool> earlier = _blocker._attackBlockStateThisFrame.TryGet(_attacker);
  const bool isBlocked = earlier ? *earlier : Decide(), isFirst = !earlier;
  _blocker._attackBlockStateThisFrame.Remember(_attacker, isBlocked);
  if (!isBlocked) return;

  // Must precede FindBlockingItems, which on this tag looks for a shield even if none is raised.
  if (_struckShield) _hit.CustomData.Add(ProjectileBlockedEventTag{});
  FindBlockingItems();
  if (isFirst) {
    for (PlayerEquipmentSlot* slot : _worn)
      if (slot) slot->ReduceDurability();
    // Relies on the shield just found. A deflected projectile isn't offered to the stopping hooks
    // here.
    _isDeflected = IsDeflected();
    if (!_isDeflected) TryStopProjectile();
  }
  // Read from the memory because the stop may have been made in Decide or by an earlier hit, not
  // only just above.
  if (!_isDeflected) _stop = _blocker._projectileStopsThisFrame.TryGet(_attacker);
  if (isFirst) {
    SpendStamina();
    React();
  }
  // Done for repeated hits too, since each brings its own damage; wear, stamina and the
  // announcement belong to the first.
  ReduceDamage();
  if (isFirst) Announce();
}

// No guard blocks damage over time; only mechanics keep it out.
void PlayerBlocker::Resolution::StopDamageOverTime(DamageType type) {
  if (_hit.CustomData.Has<TickDamageType>()) return;
  if (type == DamageType::Poison && _blocker.PoisonStops.Any()) _hit.ModifiedDamage = 0;
  if (!_projectile) return;
  // A projectile already stopped in this frame loses its lasting damage as well. Otherwise a stop
  // is tried only with the guard up, and a success is remembered for the projectile's other hits.
  if (_blocker._projectileStopsThisFrame.Contains(_attacker) || (_blocker.IsBlocking() && TryStopProjectile())) {
    _hit.ModifiedDamage = 0;
    _hit.CustomData.Add(ProjectileStoppedTag{});
  }
}

bool PlayerBlocker::Resolution::IsUnblockable() const {
  if (_hit.CustomData.Has<FatalAttackTag>() || _hit.CustomData.Has<UnblockableTag>()) return true;
  // A trap that travels far enough across the ground skips the hooks, so its hit can still be
  // blocked. Hits without a trap do reach them.
  const bool comesSideways = _trap && LengthSquared(Flat(_trap->Travel)) >= DungeonTrapBlockable::MinFlatSqrLength;
  return !comesSideways && _blocker.TrapHitTests.Any(_hit);
}

bool PlayerBlocker::Resolution::IsBrokenByKick() {
  // Heavy mass withstands the kick: false lets the ordinary block go on, while true makes Run
  // leave the damage as it is.
  if (!_hit.CustomData.Has<KickAttackTag>() || !_blocker.IsBlocking() || _player.Stats().IsHeavyMass()) return false;
  _hit.CustomData.Add(KickAttackBlockBreakTag{});
  SoundManager::PlaySfx("AudioEffect-block-break", _player.Tf().Position()).Detach();
  const Ref<SceneObject> chest = _player.RagdollCenter();
  CharacterBase::SpawnShieldBreakVfx((chest ? chest->Tf() : _player.Tf()).Position());
  return true;
}

bool PlayerBlocker::Resolution::Decide() {
  // A shot that met the shield itself is blocked without regard to guard or facing.
  if (_struckShield) return true;
  const Ref<SceneObject> source = _hit.Owner ? _hit.Owner : _hit.Damager;
  // BlocksByItself comes last, so its chance is rolled only if he could block but isn't trying to.
  if ((!source && !_trap) || !_blocker.CanBlock() || (!_blocker.WantsToBlock && !BlocksByItself())) return false;

  // For a trap, the direction opposite to its travel counts as its source: travelling along (0, 0,
  // -1), it is in front of a hero who faces (0, 0, 1).
  const Vec3 towardsSource = _trap ? -_trap->Travel : source->Tf().Position() - _player.Tf().Position();
  const bool isInFront = DungeonTrapBlockable::IsInFront(towardsSource, _player.Tf().Forward());
  const bool isShieldlessShot = _projectile && !_equipment.IsShielded();  // no blade stops an arrow by itself
  // Facing is tested first, so a shot from behind doesn't reach the stopping hooks.
  if (isShieldlessShot && !(isInFront && TryStopProjectile())) return false;
  _blocker._cameraImpulse->Fire(Random::Float(-1, 1) * MostShake);
  return isInFront;
}

bool PlayerBlocker::Resolution::BlocksByItself() const {
  const auto defense = Facade::GetMasteryData<DefenseMasteryData>();
  const float chance = defense && _equipment.IsShielded() ? defense->AutoBlock->Probability() : 0;
  // The first test matters at a chance of 0, where a random value of exactly 0 would otherwise
  // pass.
  return chance > 0 && Random::Value() <= chance;
}

bool PlayerBlocker::Resolution::TryStopProjectile() {
  // After a success the hooks aren't asked again for this attacker in the frame. A refusal isn't
  // remembered, so they may be asked once more.
  if (_blocker._projectileStopsThisFrame.Contains(_attacker)) return true;
  if (!_projectile) return false;
  ProjectileStop stop;
  if (!_blocker.ProjectileStops.Any(_hit, *_projectile, stop)) return false;
  _blocker._projectileStopsThisFrame.Remember(_attacker, stop);
  return true;
}

void PlayerBlocker::Resolution::FindBlockingItems() {
  PlayerEquipmentSlot *right = _equipment.ActiveRightArmSlot(), *left = _equipment.ActiveLeftArmSlot();
  if (_blocker.ActiveShieldSlot() || _hit.CustomData.Has<ProjectileBlockedEventTag>()) {
    // The active hands come first, then the other arm slots, so a shield outside the active hands
    // is found too. If there is none, the weapons below take the blow.
    for (PlayerEquipmentSlot* slot : {left, right, &_equipment.LeftArm(), &_equipment.LeftArm2(),
                                      &_equipment.RightArm(), &_equipment.RightArm2()}) {
      const Ref<WeaponData> data = slot ? slot->HeldWeaponData() : nullptr;
      if (!data || !data->IsShield()) continue;
      _shield = data;
      _shieldSlot = slot;
      _worn = {slot};
      _reduction = ReductionOf(slot);
      return;
    }
  }
  if (_equipment.IsDual()) {
    // Either slot may be null, which is why Run tests each one before wearing it down.
    _worn = {right, left};
    _reduction = (ReductionOf(right) + ReductionOf(left)) / DualBlockDivisor;
  } else {
    PlayerEquipmentSlot* slot = right && right->HeldWeaponData() ? right : left;
    if (slot && slot->HeldWeaponData()) _worn = {slot};
    _reduction = ReductionOf(slot);
  }
}

bool PlayerBlocker::Resolution::IsDeflected() const {
  const auto* contact = _hit.CustomData.Get<HitInfo>();
  if (!_projectile || !contact) return false;
  if (!_hit.CustomData.Has<ProjectileBlockedEventTag>() && !(_shield && _blocker.IsBlocking())) return false;
  return _blocker.ProjectileDeflectors.Any({&_hit, *_projectile, *contact, _shield});
}

void PlayerBlocker::Resolution::SpendStamina() {
  const bool isProjectile = bool(_projectile);
  int price = _blocker.BlockStaminaPrice(_shieldSlot, isProjectile || _stop);
  // A small scale can make the block free: 10 * 0.04 = 0.4 rounds to 0, which is below 1 in the
  // next line.
  if (_stop) price = RoundToInt(std::max(_stop->StaminaScale, 0.f) * float(price));
  // The last case is a projectile that meets the shield while he isn't guarding.
  _isFree = _isDeflected || (_stop && price < 1) || (isProjectile && !_blocker.IsBlocking());
  if (_isFree) return;

  Stamina& stamina = _player.Stamina();
  PlayerExhaustion& exhaustion = _player.Exhaustion();
  const bool wasEmpty = stamina.Value() < 1;
  // Worked out before anything is paid, so that a rescue can spare him the whole price. A price
  // equal to what he has left already breaks the guard.
  const bool breaksGuard = wasEmpty || RoundToInt(_player.Stats().StaminaSpent(float(price))) >= stamina.Value();
  _isHeld = (breaksGuard || exhaustion.IsExhausted()) &&
            _blocker.LowStaminaBlockRescues.Any({_hit, _shield, isProjectile, breaksGuard, exhaustion.IsExhausted()});
  if (_isHeld) return;

  if (!wasEmpty) stamina.TakeDamage(price);
  // Asked after the payment, which may just have emptied his stamina. If it was empty before,
  // nothing was taken: a held guard delays regeneration, and otherwise he becomes exhausted.
  _isHeld = stamina.Value() <= 0 && _blocker.ZeroStaminaGuards.Any({_hit, _shield, isProjectile});
  if (!wasEmpty) return;
  if (_isHeld)
    stamina.DelayRegeneration();
  else
    exhaustion.Exhaust();
}

void PlayerBlocker::Resolution::React() const {
  CharacterAnimator& animator = *_player.Animator();
  const PlayerHands hands = _equipment.ActiveHands();
  auto play = [&](Name state) {
    animator.Play({.Animation = state, .LockLayer = true, .CrossFade = ReactionCrossFade});
  };
  // The price has been paid by now, so zero includes a guard that this very blow has broken.
  if (_player.Stamina().Value() <= 0 && !_isFree && !_isHeld) {
    play(ExhaustedGuardOf(hands, bool(_shield)));
    return;
  }

  const Ref<AI> enemy = _hit.Owner ? _hit.Owner->Find<AI>() : nullptr;
  const bool isHard = (enemy && enemy->IsBoss()) || _hit.CustomData.Has<IHeavyStrike>();
  const bool onShield = _hit.CustomData.Has<ProjectileBlockedEventTag>();
  // These hits only jolt him on the additive layer, leaving the base layer's animation alone. They
  // return before AllowCounterAttack, so they open no counterattack here.
  if ((_projectile && !isHard) || (onShield && !_blocker.IsBlocking())) {
    animator.Play({.Layer = AdditiveLayer,
                   .Animation = ShieldArmJoltState,
                   .LockLayer = true,
                   .CrossFade = ReactionCrossFade,
                   .IgnoreLocked = true});
    return;
  }

  // The heavier his gear, the less a blow moves him.
  const Guard& guard = GuardOf(hands);
  const PlayerStats& stats = _player.Stats();
  // A hard blow starts one step stronger than an ordinary one, and a shot that struck the shield
  // gets the light reaction at any mass.
  play(onShield ? guard.Light
       : isHard ? stats.GetMassBased(guard.Heavy, guard.Mid, guard.Light)
                : stats.GetMassBased(guard.Mid, guard.Light, guard.Light));
  _player.Attacker().AllowCounterAttack();
}

void PlayerBlocker::Resolution::ReduceDamage() {
  const int damageBeforeBlock = _hit.ModifiedDamage;
  // Deflection outranks a stop, and a stop outranks the items' reduction. With a reduction of 0.7,
  // 40 damage becomes 0.3 * 40 = 12; a reduction above 1 gives 0, not healing.
  const float share = _isDeflected ? 0 : _stop ? _stop->DamageScale : std::max(1 - _reduction, 0.f);
  _hit.ModifiedDamage = RoundToInt(share * float(damageBeforeBlock));

  Tags& tags = _hit.CustomData;
  if (_stop) tags.Add(ProjectileStoppedTag{});
  if (_shield) {
    tags.Add(AttackBlockedWithShieldTag{});
    _blocker.LastBlockingShield = _shield;
    _blocker.LastShieldBlockFrame = Time::Frame();
    // Thorns are reckoned from the damage before the block, as ModifiedDamage has already been
    // lowered.
    ApplyShieldThorns(damageBeforeBlock);
  }
  // Run may have added this tag already, so it is replaced here instead of being added twice.
  if (_projectile)
    tags.Replace(ProjectileBlockedEventTag{});
  else
    tags.Add(AttackBlockedEventTag{});
}

void PlayerBlocker::Resolution::ApplyShieldThorns(int damageBeforeBlock) const {
  SceneObject& hero = _player.Object();
  // The returned damage carries ThornsTag itself, so two bearers of thorns can't go on answering
  // each other.
  if (!_hit.Owner || _hit.Owner.Get() == &hero || !_hit.Damager || _projectile || _hit.CustomData.Has<ThornsTag>())
    return;
  const int damage = RoundToInt(_player.Stats().ShieldThornsShare(_shield.Get()) * float(damageBeforeBlock));
  if (const auto attacker = _hit.Owner->Find<Health>(); attacker && damageBeforeBlock >= 1 && damage >= 1)
    attacker->TakeDamage(damage, {&hero, &hero}, {DamageType::Pierce, ThornsTag{}});
}

void PlayerBlocker::Resolution::Announce() const {
  const Vec3 place = _player.Tf().Position();
  if (const auto shield = _shieldSlot ? _shieldSlot->Instance().As<Shield>() : nullptr)
    SoundManager::PlaySfx(shield->BlockedSfx(), place);
  DamagePopup::Spawn(place, LocString("Master", "Blocked"));

  // An attacker isn't told of a block that left the hero without stamina, unless a hook held the
  // guard. The walk up the parents also reaches receivers above the owner.
  if (_hit.Owner && (_player.Stamina().Value() > 0 || _isHeld))
    for (const Transform* at = &_hit.Owner->Tf(); at; at = at->Parent())
      IBlockableAttacker::TellAll(at->Object(), _hit);

  if (Facade::AchievementsProvider && _blocker._blockAchievement)
    Facade::AchievementsProvider->Increment(_blocker._blockAchievement->ApiId(), 1).Detach();
  // Comes last, so that handlers see the final damage and tags.
  _blocker.HitBlocked.RaiseGuarded(_hit);
}
