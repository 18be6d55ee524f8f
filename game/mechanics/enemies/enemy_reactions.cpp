#include "game/mechanics/enemies/enemy_reactions.hpp"

#include "game/combat/damage/hit_tags.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/follow_up_hit_tag.hpp"
#include "game/mechanics/mechanic_tracker.hpp"
#include "game/mechanics/memory/per_enemy_memory.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/player/player.hpp"

namespace {
constexpr float RecoilCrossFade = 0.1f, IdleCrossFade = 0.3f;

Task<> FlinchNextFrame(EnemyReactions::Source source, Ref<AI> enemy) {
  co_await Wait::NextFrame(source.Doer);
  if (EnemyReactions::CanFlinch(enemy)) enemy->Flinch(&source.Hero->Object());
}

Task<> RecoilAfterTheBlow(Ref<AI> enemy, Name state, float holdFor) {
  co_await Wait::NextFrame(enemy);  // by the end of that frame, the enemy has reacted to the blow itself
  co_await Wait::FrameEnd(enemy);
  if (!EnemyReactions::CanRecoil(enemy, state) || !enemy->Enabled()) co_return;
  const auto recoil = enemy->Animator()->Play({.Animation = state,
                                               .LockLayer = true,
                                               .CrossFade = RecoilCrossFade,
                                               .IgnoreLocked = true,
                                               .TransitionToSelf = true});
  if (!recoil->EntranceSuccess()) co_return;

  co_await recoil->WaitForTime(holdFor);
  if (!EnemyReactions::CanReact(enemy)) co_return;
  CharacterAnimator& animator = *enemy->Animator();
  const Name idle = EnemyStand::StandStateOf(animator.Animator());
  if (idle && animator.GetCurrentAnimation() == state)
    animator.Play({.Animation = idle, .CrossFade = IdleCrossFade, .IgnoreLocked = true, .TransitionToSelf = true});
}
}  // namespace

EnemyReactions::Source::Source(Player& hero) : Doer(&hero), Hero(&hero) {}

EnemyReactions::Source::Source(const MechanicTracker& power) : Doer(&power) {
  if (power.IsEnded()) return;
  Hero = &power.Player();
  Mechanic = &power.Mechanic();
}

bool EnemyReactions::HasState(Ref<AI> enemy, Name state) {
  return enemy && state && enemy->Animator()->Animator().HasState(0, state);
}

bool EnemyReactions::CanReact(Ref<AI> enemy, bool evenLying) {
  return enemy && enemy->Health()->IsAlive() && !enemy->IsFrozenOrPetrified() &&
         (evenLying || !enemy->IsKnockedDown()) && !enemy->FinisherHold.IsActive();
}

bool EnemyReactions::TakesHitReactions(Ref<AI> enemy) {
  return enemy && !enemy->IgnoresHitReactions() && !enemy->HitReactionImmunity.IsActive();
}

bool EnemyReactions::CanFall(Ref<AI> enemy) {
  return EnemyClass::IsRegular(enemy) && CanReact(enemy) && !enemy->IsRooted() && HasState(enemy, FallBackwardState) &&
         HasState(enemy, FallForwardState);
}

bool EnemyReactions::CanStagger(Ref<AI> enemy) {
  return CanReact(enemy) && TakesHitReactions(enemy) && HasState(enemy, AI::ShieldGuardBreakState);
}

bool EnemyReactions::CanStun(Ref<AI> enemy, Name state) {
  return CanReact(enemy) && TakesHitReactions(enemy) && HasState(enemy, state);
}

bool EnemyReactions::CanFlinch(Ref<AI> enemy) {
  return CanReact(enemy) && TakesHitReactions(enemy) && enemy->Health()->Value() > 1;
}

bool EnemyReactions::CanRecoil(Ref<AI> enemy, Name state) { return CanStun(enemy, state); }

bool EnemyReactions::CanSnare(Ref<AI> enemy) {
  return EnemyClass::IsRegular(enemy) && CanReact(enemy) && enemy->Enabled() && !enemy->HitReactionImmunity.IsActive();
}

void EnemyReactions::React(const Source& source, AI& enemy, Tag tags, Tags extra) {
  Tags hit{DamageType::Strike, AnimationTags{.Tags = tags}, FollowUpHitTag{source.Mechanic}, UnblockableTag{}};
  hit.AddAll(extra);
  SceneObject& hero = source.Hero->Object();
  enemy.Health()->TakeDamage(0, {&hero, &hero}, std::move(hit));
}

bool EnemyReactions::TryKnockDown(const Source& source, Ref<AI> enemy, bool backward, PerEnemyTimer* timer,
                                  double cooldown) {
  if (!source.Hero || !CanFall(enemy) || (timer && !timer->TryStart(enemy, cooldown))) return false;
  React(source, *enemy, KnockdownTags, backward ? Tags{FallBackwardTag{}} : Tags{});
  return true;
}

bool EnemyReactions::TrySlamDown(const Source& source, Ref<AI> enemy) {
  if (!source.Hero || !CanFall(enemy) || !HasState(enemy, SlamDownState)) return false;
  React(source, *enemy, SlamDownTags);
  return true;
}

bool EnemyReactions::TryStun(const Source& source, Ref<AI> enemy, Name state, Tag tags) {
  if (!source.Hero || !CanStun(enemy, state)) return false;
  React(source, *enemy, tags);
  return true;
}

bool EnemyReactions::TryStaggerOrFlinch(const Source& source, Ref<AI> enemy) {
  if (!source.Hero) return false;
  if (CanStagger(enemy)) {
    React(source, *enemy, StaggerTags);
    return true;
  }
  if (!CanFlinch(enemy)) return false;
  FlinchNextFrame(source, enemy).Detach();
  return true;
}

void EnemyReactions::Recoil(Ref<AI> enemy, Name state, float holdFor) {
  if (CanRecoil(enemy, state)) RecoilAfterTheBlow(enemy, state, holdFor).Detach();
}
