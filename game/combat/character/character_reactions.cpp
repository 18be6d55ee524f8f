// Reeling from a blow, being thrown by a heavy one, and the stun after a broken guard.
#include "engine/assets/assets.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/statuses/character_statuses.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/player/defence/block_tags.hpp"

namespace {
using Tag = AnimationTags::Tag;
constexpr Name LaunchForward = "HeavyHit-LaunchForward", LaunchBackward = "HeavyHit-LaunchBackward",
               SlamDown = "HeavyHit-SlamDown";
constexpr Name FromUp = "HeavyHit-FromUp";  // doesn't count as a knock-down
constexpr int StunRounds = 3;
constexpr double StunVfxSeconds = 10, ShieldBreakVfxSeconds = 5;

std::optional<Vec3> DirectionOf(const DamageTakenEventArgs& hit) {
  if (auto projectile = hit.Damager ? hit.Damager->Find<Projectile>() : nullptr) return projectile->Velocity;
  return hit.Owner ? std::optional(hit.Owner->Tf().Forward()) : std::nullopt;
}

Name HeavyHitState(const AnimationTags& attack, const DamageTakenEventArgs& hit, Vec3 facing) {
  if (!attack.Has(Tag::LaunchBack)) return attack.Has(Tag::SlamDown) ? SlamDown : FromUp;
  if (hit.CustomData().Has<FallBackwardTag>()) return LaunchBackward;
  const auto direction = DirectionOf(hit);
  if (!direction) return FromUp;
  return Dot(Normalized(Flat(facing)), Normalized(Flat(*direction))) > 0 ? LaunchForward : LaunchBackward;
}
}  // namespace

bool CharacterBase::IsHeavyBlow(const Tags& hit) {
  auto* attack = hit.Get<AnimationTags>();
  return attack && attack->Has(Tag::HeavyAttack);
}

bool CharacterBase::IsStaggering(const Tags& hit) {
  return hit.Has<KickAttackTag>() || hit.Has(WeaponData::AttackType::Heavy) || IsHeavyBlow(hit);
}

bool CharacterBase::IsKnockedDown() const { return _knockdown && !_knockdown->IsDisposed(); }
bool CharacterBase::IsReeling() const {
  return _reaction && !_reaction->IsDisposed() && _animator && _animator->IsLayerLocked(0);
}

void CharacterBase::NoteBlow(DamageValidationEventArgs& args) {
  const Tags& hit = args.CustomData;
  if (!ReactsToHits() || !IsStaggering(hit)) return;
  if (hit.Has<AttackParriedEventTag>() || hit.Has<AttackBlockedEventTag>() || hit.Has(TickDamageType::Dot)) return;
  if (args.ModifiedDamage > 0 || hit.Has<KickAttackTag>() || IsHeavyBlow(hit)) _blowFrame = Time::Frame();
}

void CharacterBase::NoteReaction(ITransitionResult& transition) {
  const AnimationData& data = transition.AnimationData();
  if (data.Layer != 0) return;
  // This transition may already have ended the reaction that it replaces.
  const bool wasReeling = IsReeling() || (_reaction && ReeledUntil == Time::Now());
  const bool answersBlow = data.LockLayer && _blowFrame && Time::Frame() - *_blowFrame <= 1;
  if (!answersBlow) {
    _reaction = nullptr;
    if (wasReeling) ReeledUntil = Time::Now();
    return;
  }
  if (!wasReeling) ReelingSince = Time::Now();
  _reaction = &transition;
  StampEndOfReeling(_reaction).Detach();
}

Task<> CharacterBase::StampEndOfReeling(Ptr<ITransitionResult> reaction) {
  co_await reaction->WaitForExit();
  if (Alive() && _reaction == reaction) ReeledUntil = Time::Now();
}

void CharacterBase::TryApplyHeavyHitResponse(const DamageTakenEventArgs& hit) {
  if (IsHeavyBlow(hit.CustomData()) && !hit.CustomData().Has<AttackParriedEventTag>()) RespondToHeavyHit(hit).Detach();
}

Task<> CharacterBase::RespondToHeavyHit(DamageTakenEventArgs hit) {
  co_await Wait::NextFrame(this);  // after the flinch that the hit's own listeners play
  if ((IsEnemy() && FinisherHold.IsActive()) || (IsPetrified() && !_statuses->IsCracking())) co_return;
  if (HeavyHitResponseDelegate)
    HeavyHitResponseDelegate(hit);
  else
    DefaultHeavyHitResponseAnimation(hit);
}

void CharacterBase::DefaultHeavyHitResponseAnimation(const DamageTakenEventArgs& hit) {
  auto* attack = hit.CustomData().Get<AnimationTags>();
  if (!attack || !_animator) return;
  if (attack->Has(Tag::Stagger)) {
    if (ReactsToHits()) ShieldGuardBreakAnimation();
    return;
  }

  const Name state = HeavyHitState(*attack, hit, Tf().Forward());
  const bool knocksDown = state != FromUp, wasDown = IsKnockedDown();
  if (!knocksDown && !ReactsToHits()) return;
  auto transition = _animator->Play({.Animation = state,
                                     .LockLayer = true,
                                     .CrossFade = 0.05f,
                                     .IgnoreLocked = true,
                                     .TransitionToSelf = true,
                                     .Uninterruptible = knocksDown});
  if (!knocksDown || !transition->EntranceSuccess()) return;

  _knockdown = transition;
  if (std::exchange(_knockdownFrame, Time::Frame()) == Time::Frame() && wasDown) return;
  (wasDown ? S_KnockedDownAgain : S_KnockedDown).RaiseGuarded(*this, hit);
}

Ptr<ITransitionResult> CharacterBase::ShieldGuardBreakAnimation() {
  if (!_animator->Animator().HasState(0, ShieldGuardBreakState)) return ShieldKnockBackAnimation();
  return _animator->Play(
      {.Animation = ShieldGuardBreakState, .LockLayer = true, .CrossFade = 0.1f, .IgnoreLocked = true});
}

Ptr<ITransitionResult> CharacterBase::ShieldKnockBackAnimation() {
  return _animator->Play({.Animation = "Armed-Shield-Knockback-Back2",
                          .LockLayer = true,
                          .CrossFade = 0.1f,
                          .ExitFixedTimeOffset = 0.5f,
                          .IgnoreLocked = true});
}

Task<> CharacterBase::StunAfterBlockBreak() {
  const auto knockBack = ShieldKnockBackAnimation();
  const auto stars = Assets::Load<Template>("vfx-enemy-stun").ReleaseWithScene();
  Ref<SceneObject> shown;
  ++_blockStuns;
  Finally recover{[&] {
    --_blockStuns;
    if (shown) shown->Destroy();
  }};

  if (!co_await knockBack->WaitForExit()) co_return;
  shown = Effects::Play(stars.Result(), Tf().Position() + Vec3::Up, StunVfxSeconds, &Tf());
  for (int round = 0; round < StunRounds; ++round) {
    const auto stun = _animator->Play({.Animation = "stun", .LockLayer = true, .CrossFade = 0.5f});
    if (!co_await stun->WaitForExit()) co_return;
  }
}

void CharacterBase::SpawnShieldBreakVfx(Vec3 position) {
  Effects::Play("vfx-shield-break", position, ShieldBreakVfxSeconds).Detach();
}
