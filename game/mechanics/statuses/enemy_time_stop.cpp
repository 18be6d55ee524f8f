/*
 * Freezes an enemy by entering `this` in its activation stacks, locking its facing and scaling its
 * animation speed to 0. TryStop adds a key, and only the first one calls Hold and applies the
 * tint; Release takes a key away, and the last one lifts the stop. OnFrame ends all keys early
 * when the enemy dies or a finisher takes hold of it.
 */
#include "game/mechanics/statuses/enemy_time_stop.hpp"

#include "game/animation/character_animator.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/statuses/enemy_facing_lock.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"

namespace {
constexpr Name FacingKey = "time-stop";
}

bool EnemyTimeStop::CanStop(Ref<AI> enemy) {
  return EnemyClass::IsRegular(enemy) && enemy->Health()->IsAlive() && enemy->Enabled() && !enemy->IsDormant() &&
         !enemy->IsFrozenOrPetrified() && !enemy->FinisherHold.IsActive() && !enemy->HitReactionImmunity.IsActive() &&
         !EnemyStand::IsEmerging(enemy);
}

bool EnemyTimeStop::IsStopped(Ref<AI> enemy) { return enemy && enemy->IsTimeStopped(); }

bool EnemyTimeStop::TryStop(Ref<AI> enemy, Name key, Color tint, Ref<SceneObject> hunter) {
  if (!key || !CanStop(enemy)) return false;
  EnemyTimeStop& stop = Of<EnemyTimeStop>(*enemy);
  // A key that already stops the enemy fails here, before the tint and the target are touched.
  if (!stop.Add(key)) return false;
  if (stop.Count() == 1) stop._tint.Apply(enemy->Object(), tint);

  const Ref<TargetFinder> finder = enemy->TargetFinder();
  if (finder && hunter && !finder->Blindness.IsActive() && !finder->Target()) finder->SetTarget(hunter);
  return true;
}

void EnemyTimeStop::Release(Ref<AI> enemy, Name key) {
  if (const Ref<EnemyTimeStop> stop = On<EnemyTimeStop>(enemy)) stop->Remove(key);
}

void EnemyTimeStop::Hold(AI& enemy, bool isHeld) {
  enemy.TimeStopper.Set(this, isHeld);
  enemy.AttackBlocker.Set(this, isHeld);
  enemy.TurnBlocker.Set(this, isHeld);
  HoldMovement(enemy.MoverDisabler, isHeld);
  HoldMovement(enemy.MovementDeactivator, isHeld);
  if (isHeld) {
    EnemyFacingLock::Lock(&enemy, FacingKey, enemy.Tf().Rotation());
    enemy.Animator()->SpeedScaler.Set(this, 0);
  } else {
    EnemyFacingLock::Unlock(&enemy, FacingKey);
    enemy.Animator()->SpeedScaler.Remove(this);
  }
}

void EnemyTimeStop::OnFrame() {
  // A finisher that starts during the stop ends it for every key at once, so that the animation
  // can run again.
  if (GoesOn() && _ai->FinisherHold.IsActive()) EndAll();
}
