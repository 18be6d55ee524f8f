/*
 * Moves the hero along a spiral to an enemy's back and keeps that enemy from turning. Step chooses
 * the target and a free spot and starts the pose, then Dash rebuilds the checked curve and follows
 * it while the enemy moves. Hold stores the enemy's rotation and an end time, which OnLateFrame
 * enforces, so the hold outlasts the dash coroutine.
 */
#include "game/masteries/skills/rogue/skill_shadow_step.hpp"

#include "engine/data/types.hpp"
#include "game/animation/unlock.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/rogue/rogue_skill_nodes.hpp"
#include "game/masteries/skills/rogue/shadow_path.hpp"
#include "game/player/attack/player_execution.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(Skill_ShadowStep);

void Skill_ShadowStep::OnCreated() {
  PlayerSkillBase::OnCreated();
  _execution = Find<PlayerExecution>();
}

Ref<AI> Skill_ShadowStep::TargetOf(const Player& player, const RogueMastery_ShadowStep& node) {
  const Vec3 here = player.Tf().Position();
  // A locked enemy wins whatever the hero's facing, but only if it is near and level. Otherwise
  // the lock is ignored and the search in front decides.
  if (const Ref<AI> locked = MasteryTargeting::LockedEnemy(player)) {
    const Vec3 there = locked->Tf().Position();
    const bool isNear = LengthSquared(Flat(there - here)) <= node.TargetDistance * node.TargetDistance;
    if (isNear && MasteryTargeting::IsLevel(here, there)) return locked;
  }
  return MasteryTargeting::NearestInFront(player, node.TargetFrontDot, [&](AI& enemy) {
    return MasteryTargeting::InReach(player, enemy, node.TargetDistance);
  });
}

void Skill_ShadowStep::ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) {
  Step(owner.Find<Player>(), std::move(onSuccess)).Detach();
}

Task<> Skill_ShadowStep::Step(Ref<Player> player, Callback<void()> onSuccess) {
  const auto node = Data.As<RogueMastery_ShadowStep>();
  const Ref<AI> enemy = TargetOf(*player, *node);
  if (!enemy) {
    Refuse(NoEnemyKey);
    co_return;
  }
  const auto body = MasteryTargeting::Body::Of(*player);
  // Searched before anything is played or reported as a success, so a step without room costs
  // nothing.
  const auto spot = ShadowPath::TryGetSpotBehind(player->Tf().Position(), *enemy, body, *node);
  if (!spot) {
    Refuse(NoRoomKey);
    co_return;
  }
  if (!MasteryTargeting::CanMove(*player)) {
    Refuse();
    co_return;
  }
  const auto pose = player->Animator()->Play({.Animation = node->DashState,
                                              .LockLayer = true,
                                              .CrossFade = 0.05f,
                                              .ExitFixedTimeOffset = 0.2f,
                                              .IgnoreLocked = true});
  if (!pose->EntranceSuccess()) co_return;
  // Reported at the start of the dash, not at its end: a dash that is cut short still counts as
  // used.
  onSuccess();

  co_await Dash(player, enemy, *spot, pose);
}

Task<> Skill_ShadowStep::Dash(Ref<Player> player, Ref<AI> enemy, Vec3 spot, Ptr<ITransitionResult> pose) {
  const auto node = Data.As<RogueMastery_ShadowStep>();
  const Vec3 center = enemy->Tf().Position();
  // Built from the same four inputs as in TryGetSpotBehind, with no wait in between, so this is
  // the curve found clear there.
  const ShadowSpiral path(center, player->Tf().Position(), spot, enemy->Tf().Right());
  // A length of 8.28 at speed 20 takes 0.41 seconds. The minimum keeps very short paths from
  // ending at once.
  const float duration = std::max(node->MinDashDuration, path.Length() / node->DashSpeed);
  // The hold starts now, so it must span the dash as well as the window after it. Only the window
  // is scaled for bosses: a dash of 0.4 and a window of 2 give 2.4 seconds, or 1.4 for a boss with
  // scale 0.5.
  Hold(*enemy, duration + node->BackstabWindow() * (enemy->IsBoss() ? node->BossWindowScale : 1));
  // StartDirection points from the enemy to the hero, so its opposite makes him face the enemy.
  player->Tf().SetRotation(Quat::Look(-path.StartDirection()));
  SoundManager::PlaySfx2D(node->DashStartSfx).Detach();

  const CompletionSource<bool> runPoint(nullptr);
  player->Mover().DodgeRunPoint.Begin(runPoint.Task());
  bool isReached = false;
  // Completes the task on every way out, with false unless the last line was reached. Otherwise
  // whoever waits for DodgeRunPoint could wait forever. It is declared after the variables it
  // uses, so it runs before they are gone.
  const Finally over{[&] { runPoint.TrySet(isReached); }};
  // The curve follows the enemy by its shift since the start. For a flier the height is dropped,
  // so the hero still lands on the ground. If the enemy vanishes, the shift becomes zero and the
  // path leads to the original spot.
  const auto pointAt = [path, enemy, center, flies = ShadowPath::Flies(*enemy)](float t) {
    const Vec3 moved = enemy ? enemy->Tf().Position() - center : Vec3::Zero;
    return path.PointAt(t, flies ? Flat(moved) : moved);
  };
  co_await player->Mover().ShadowDash(node->DashMaterial, {player.Get(), pointAt}, duration);

  SoundManager::PlaySfx2D(node->DashEndSfx).Detach();
  if (enemy) player->Tf().SetRotation(Quat::Look(Flat(enemy->Tf().Position() - player->Tf().Position())));
  Unlock(*player->Animator(), *pose);
  // A pose that still runs or has ended well counts as reached; one that was broken off doesn't.
  isReached = !pose->ExitSuccess().Done() || pose->ExitSuccess().Result();
}

void Skill_ShadowStep::Hold(AI& enemy, float seconds) {
  // There is room for one enemy only, so a new step releases the one held before.
  _heldTarget = &enemy;
  _heldRotation = enemy.Tf().Rotation();
  _holdUntil = Time::Now() + seconds;
}

void Skill_ShadowStep::OnLateFrame() {
  if (!_heldTarget) return;
  const bool isExecuting = _execution && _execution->IsExecuting();
  // Writing the rotation late in the frame undoes turns made earlier in it. Death, timeout or an
  // execution clears the target, so the hold doesn't resume when the execution ends.
  if (Time::Now() <= _holdUntil && _heldTarget->Health()->IsAlive() && !isExecuting)
    _heldTarget->Tf().SetRotation(_heldRotation);
  else
    _heldTarget = nullptr;
}
