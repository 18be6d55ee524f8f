#include "game/masteries/mastery_targeting.hpp"

#include "game/animation/character_animator.hpp"
#include "game/combat/character/wall_between.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

namespace MasteryTargeting {
bool IsAble(const Player& player) {
  return player.Health()->IsAlive() && !player.IsFrozenOrPetrified() && !player.IsStunned();
}

bool IsFree(const CharacterAnimator& animator) { return animator.IsNot("interacting"); }

bool CanAct(const Player& player) { return IsAble(player) && IsFree(*player.Animator()); }

bool CanMoveBody(const Player& player) {
  const PlayerMover& mover = player.Mover();
  return mover.IsEffectivelyGrounded() && !mover.MoverDisabler.IsActive() && !mover.MovementDeactivator.IsActive();
}

bool CanMove(const Player& player) { return CanAct(player) && CanMoveBody(player); }

bool IsEnemy(Ref<const AI> enemy) {
  return enemy && enemy->Running() && enemy->Health()->IsAlive() && !enemy->IsDormant() &&
         enemy->Faction() != Faction::Humans;
}

Ref<AI> LockedEnemy(const Player& player) {
  const Ref<Health> target = player.TargetFinder().CurrentTarget();
  const Ref<AI> enemy = target ? target->FindAbove<AI>() : nullptr;
  return IsEnemy(enemy) ? enemy : nullptr;
}

bool InReach(const Player& player, const Component& target, float reach) {
  const Vec3 way = Flat(target.Tf().Position() - player.Tf().Position());
  return LengthSquared(way) <= reach * reach && IsReachable(player, target);
}

bool InBodyReach(const Player& player, const AI& enemy, float reach) {
  return InReach(player, enemy, enemy.ControllerRadius() + reach);
}

bool IsReachable(const Player& player, const Component& target) {
  return IsLevel(player.Tf().Position(), target.Tf().Position()) && InSight(player, target);
}

bool IsLevel(Vec3 from, Vec3 to) { return std::abs(to.Y - from.Y) < MaxHeightGap; }

bool InSight(const Player& player, const Component& target) {
  return HasLineOfSight(player.Tf().Position(), target.Tf().Position(), player.Attacker().EnvironmentLayers(),
                        &player.Tf(), &target.Tf());
}

bool HasLineOfSight(Vec3 from, Vec3 to, LayerMask layers, Ref<const Transform> self, Ref<const Transform> target) {
  return !IsWallBetween(from, to, SightHeight, layers, self, target);
}

Ref<AI> NearestInFront(const Player& player, float frontDot, FunctionRef<bool(AI&)> isTarget) {
  const Vec3 from = player.Tf().Position(), forward = Normalized(Flat(player.Tf().Forward()));
  Ref<AI> nearest;
  float nearestSquared = std::numeric_limits<float>::max();
  const auto& all = AI::Instances();
  for (size_t i = 0; i < all.size(); ++i) {  // by index, so that `isTarget` may create or destroy enemies
    const Ref<AI> enemy = all[i];
    if (!IsEnemy(enemy)) continue;
    const Vec3 way = Flat(enemy->Tf().Position() - from);
    const float squared = LengthSquared(way);
    if (squared >= nearestSquared || Dot(forward, Normalized(way)) < frontDot || !isTarget(*enemy)) continue;
    nearest = enemy;
    nearestSquared = squared;
  }
  return nearest;
}
}  // namespace MasteryTargeting
