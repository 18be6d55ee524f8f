#include "game/enemies/monsters/monster_controller.hpp"

#include "game/core/random_picks.hpp"
#include "game/enemies/framework/melee_attacker.hpp"

StateBase* MonsterController::State_Chase::Engage() {
  return DistanceToTarget() < Ai()._attackRange && !IsWalledOff() ? To<State_Attack>() : nullptr;
}

StateBase* MonsterController::State_Attack::Act() {
  if (DistanceToTarget() > Ai()._attackRange || IsWalledOff()) return To<State_Chase>();
  if (!IsFacingTarget()) return TurnInPlace();
  const bool hasOneMove = _attacks.size() == 1;  // which then has to follow itself
  if (auto blow = Attack({.Animation = RandomItem(_attacks), .LockLayer = true, .TransitionToSelf = hasOneMove}))
    blow->SubscribeForEvent("hit", this, &State_Attack::Hit);
  return this;
}

void MonsterController::State_Attack::Hit(const AnimationEvent&) { Ai().Find<MeleeAttacker>()->HitColliders(); }
