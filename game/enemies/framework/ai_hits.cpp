#include "engine/navigation/nav_agent.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/animation_tags.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/shield.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/blockable_attacker.hpp"
#include "game/enemies/framework/boss_overlay_data.hpp"
#include "game/enemies/framework/enemy_achievements.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/block_tags.hpp"

namespace {
constexpr float DualBlockDivisor = 1.5f;
constexpr float KnockBackSeconds = 0.5f;
constexpr Color PiercedColor{1, 0, 0, 1}, BlockedColor{0.5f, 0.5f, 0.5f, 1};

void PlayBlockBreak(Vec3 position) { SoundManager::PlaySfx(position, std::string("AudioEffect-block-break")).Detach(); }

std::optional<float> ReductionOf(const IEquipmentSlot& arm) {
  const Ref<WeaponData> weapon = arm.Data().As<WeaponData>();
  return weapon ? std::optional(weapon->CalculateModifiedBlockingDamageReduction(arm.Item())) : std::nullopt;
}
}  // namespace

void AI::BlockingValidation(DamageValidationEventArgs& args) {
  if (!args.Owner) return;
  const bool caught = CatchesWithShield(args);
  RaiseAlarm(args, caught);

  const Tags& hit = args.CustomData;
  if (!IsGuardingAgainst(hit, caught)) return;
  if (hit.Has<KickAttackTag>()) {
    BreakGuardByKick(args);
    return;
  }
  if (const DamageType* kind = hit.Get<DamageType>(); kind && kind->IsStatusEffectOverTime()) return;
  const bool isFromBehind = Dot(Flat(args.Owner->Tf().Position() - Tf().Position()), Tf().Forward()) < 0;
  if (caught || !isFromBehind) Block(args);
}

void AI::RaiseAlarm(const DamageValidationEventArgs& args, bool caught) {
  if (args.CustomData.Has<QuietHitTag>() && !_targetFinder->Target())
    _targetFinder->SetTarget(args.Owner);
  else if (!_targetFinder->Hush.IsActive())
    NotifyNearestEnemiesAttack(*args.Owner, _notifyNearestEnemiesRadius, false);
  if (caught && !_targetFinder->Target()) _targetFinder->SetTarget(args.Owner);
}

bool AI::IsGuardingAgainst(const Tags& hit, bool caught) const {
  if (IsFrozenOrPetrified() || IsTimeStopped() || hit.Has<FatalAttackTag>() || hit.Has<UnblockableTag>()) return false;
  return _npcEquipment && _npcEquipment->IsShielded() && (caught || _animator->Is("blocking"));
}

void AI::BreakGuardByKick(DamageValidationEventArgs& args) {
  args.CustomData.Add(KickAttackBlockBreakTag{});
  PlayBlockBreak(Tf().Position());
  if (const Ref<PlayerAttacker> hero = args.Owner->Find<PlayerAttacker>()) {
    EnemyAchievement::GuardKick.Earn();
    if (auto foot = hero->KickImpactPosition()) SpawnShieldBreakVfx(foot->Position());
  } else if (const Ref<Shield> shield = ShieldInHand()) {
    SpawnShieldBreakVfx(shield->Tf().Position());
  }
}

void AI::Block(DamageValidationEventArgs& args) {
  const PierceShieldTag* pierce = args.CustomData.Get<PierceShieldTag>();
  const float reduction = BlockReduction() * (pierce ? 1 - pierce->PiercePercentage : 1);
  args.ModifiedDamage = RoundToInt((1 - reduction) * float(args.ModifiedDamage));

  if (BreaksShieldGuard(args))
    KnockShieldAside();
  else
    PlayShieldHit();
  if (const Ref<Shield> shield = ShieldInHand()) SoundManager::PlaySfx(Tf().Position(), shield->BlockedSfx());
  if (pierce) {
    DamagePopup::Spawn(Tf().Position(), LocString("Master", "Pierced"), PiercedColor);
  } else {
    DamagePopup::Spawn(Tf().Position(), LocString("Master", "Blocked"), BlockedColor);
    IBlockableAttacker::TellAll(*args.Owner, args);
  }
  args.CustomData.Add(AttackBlockedEventTag{});
  args.CustomData.Add(AttackBlockedWithShieldTag{});
}

float AI::BlockReduction() const {
  const auto left = ReductionOf(_npcEquipment->LeftArm()), right = ReductionOf(_npcEquipment->RightArm());
  if (_npcEquipment->IsShielded() && left) return *left;
  if (_npcEquipment->IsDual()) return (*right + *left) / DualBlockDivisor;
  return right.value_or(left.value_or(0));
}

Ref<Shield> AI::ShieldInHand() const { return _npcEquipment ? _npcEquipment->LeftArm().Model<Shield>() : nullptr; }

bool AI::CatchesWithShield(const DamageValidationEventArgs& args) const {
  const Ref<Shield> shield = ShieldInHand();
  const Ref<Projectile> projectile = args.Damager ? args.Damager->Find<Projectile>() : nullptr;
  if (!shield || !projectile || !_npcEquipment->IsShielded()) return false;

  const HitInfo* told = args.CustomData.Get<HitInfo>();
  const std::optional<HitInfo> impact = told ? *told : projectile->LandingHit();
  return impact && ShieldCatches(shield->FindAllBelow<Collider>(), impact->Collider, impact->Point,
                                 projectile->Velocity, Tf().Position(), ShieldReachMetres);
}

// The capsule that was struck is wider than the body, so the flight is traced from in front of the shield to the body's
// axis.
std::optional<HitInfo> AI::ShieldCatches(std::span<const Ref<Collider>> shield, Ref<Collider> hit, Vec3 point,
                                         Vec3 flight, Vec3 body, float reach) {
  const Vec3 direction = Normalized(flight);
  const Vec3 start = point - direction * reach;
  const float length = reach + std::max(0.f, Dot(Flat(body - point), direction));

  std::optional<CastHit> nearest;
  for (Ref<Collider> collider : shield) {
    if (!collider) continue;
    if (collider == hit) return HitInfo{.Collider = collider, .Point = point};
    if (direction == Vec3::Zero) continue;
    const auto met = collider->Ray(start, direction, length);
    if (met && (!nearest || met->Distance < nearest->Distance)) nearest = met;
  }
  if (!nearest) return std::nullopt;
  return HitInfo{.Collider = nearest->Collider, .Point = nearest->Point, .Normal = nearest->Normal};
}

bool AI::BreaksShieldGuard(const DamageValidationEventArgs& args) {
  const AnimationTags* move = args.CustomData.Get<AnimationTags>();
  return move && move->Has(AnimationTags::Tag::ShieldBreak);
}

void AI::KnockShieldAside() {
  if (std::exchange(_lastShieldBreakFrame, Time::Frame()) == Time::Frame()) return;
  ShieldGuardBreakAnimation();
  PlayBlockBreak(Tf().Position());
  if (const Ref<Shield> shield = ShieldInHand()) SpawnShieldBreakVfx(shield->Tf().Position());
}

void AI::PlayShieldHit() {
  if (std::exchange(_lastShieldHitFrame, Time::Frame()) == Time::Frame()) return;
  const Name state = RandomOrDefault(ShieldHitAnimations);
  if (_animator->Animator().HasState(0, state))
    _animator->Play({.Animation = state, .LockLayer = true, .CrossFade = 0.05f});
}

bool AI::BouncesKicks() const { return _knockBackKickAttacker.value_or(bool(Find<IBossOverlayData>())); }

void AI::InternalKickReceived(const DamageTakenEventArgs& hit) {
  const KickAttackTag* kick = hit.CustomData().Get<KickAttackTag>();
  if (!kick || std::exchange(_lastKick, kick->Id()) == kick->Id()) return;
  if (BouncesKicks()) {
    if (hit.Owner) IBlockableAttacker::TellAll(*hit.Owner, *hit.ValidationArgs);
  } else if (!hit.CustomData().Has<KickAttackBlockBreakTag>()) {
    Shove(Normalized(kick->Forward) * _knockBackForceOnKick * KnockBackSeconds, KnockBackSeconds).Detach();
  }
}

void AI::Flinch(Ref<SceneObject> attacker) {
  if (_health->Value() <= 1) return;
  _health->TakeDamage(1, {attacker, attacker},
                      {DamageType::Strike, FixedDamageTag{1}, FlinchHitTag{}, UnblockableTag{}});
}

bool AI::CanBeShoved() const { return _controller && _controller->Enabled(); }

// A character that no controller moves still has a radius: that of a capsule that is only an obstacle, or of its agent.
float AI::ControllerRadius() const {
  const Ref<CharacterController> body = _controller ? _controller : Find<CharacterController>();
  const float legs = !_controller && _mover ? _mover->Radius : 0;
  if (!body) return legs;
  const Vec3 scale = body->Tf().Scale();
  return std::max(legs, body->Radius() * std::max(std::abs(scale.X), std::abs(scale.Z)));
}

MoveFlags AI::Push(Vec3 displacement) { return CanBeShoved() ? _controller->Move(displacement) : MoveFlags::None; }

Task<> AI::Shove(Vec3 displacement, float duration, Callback<bool(MoveFlags)> step) {
  const bool isWatched = bool(step);  // if the owner of `step` is destroyed, the shove ends
  auto pushOn = [&](Vec3 way) {
    const MoveFlags met = Push(way);
    bool goesOn = !isWatched;
    if (step) Guarded(this, [&] { goesOn = step(met); });
    return goesOn;
  };
  if (duration <= 0) {
    pushOn(displacement);
    co_return;
  }
  for (float left = duration; left > 0 && CanBeShoved(); co_await Wait::NextFrame()) {
    const float seconds = std::min(float(Time::Delta()), left);
    left -= seconds;
    if (!pushOn(displacement * (seconds / duration))) break;
  }
}
