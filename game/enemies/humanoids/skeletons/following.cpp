/*
 * Keeps a follower near his leader by distance alone. Recall pushes him into State_Follow,
 * MayEngage limits fighting to the same range, and State_Follow runs until he is close enough or
 * the leader is gone.
 */
#include "game/enemies/humanoids/skeletons/following.hpp"

#include "game/enemies/framework/targeting/target_finder.hpp"

namespace {
constexpr float IdleSlackMetres = 2;  // he sets out again when the leader is this much farther away than where he stops

std::optional<float> DistanceToLeader(const AI& ai) {
  const Ref<SceneObject> leader = ai.TargetFinder()->FollowTarget();
  return leader ? std::optional(Distance(ai.Tf().Position(), leader->Tf().Position())) : std::nullopt;
}
}  // namespace

void Following::Describe(Fields& f) {
  f("stopFollowTargetRange", _stopFollowTargetRange);
  f("followTargetRange", _followTargetRange);
}

void Following::Recall(AI& ai) const {
  const std::optional<float> distance = DistanceToLeader(ai);
  if (!distance || !ai.Enabled() || ai.StateMachine().IsIn<State_Follow>()) return;
  // By default he stops within 2 metres and sets out again beyond 4 while he has no target; with
  // one he is called back only beyond 8.
  const bool lagsBehind = !ai.TargetFinder()->Target() && *distance > _stopFollowTargetRange + IdleSlackMetres;
  if (lagsBehind || *distance > _followTargetRange) ai.StateMachine().GoTo<State_Follow>();
}

bool Following::MayEngage(const AI& ai) const {
  const std::optional<float> distance = DistanceToLeader(ai);
  return !distance || *distance < _followTargetRange;
}

StateBase* Following::State_Follow::Update() {
  const std::optional<float> distance = DistanceToLeader(*Owner());
  if (!distance) return To<EnemyController::State_Alert>();
  // The goal is renewed in each update, because the leader may move.
  HeadFor(Owner()->TargetFinder()->FollowTarget()->Tf().Position());
  if (*distance < _following._stopFollowTargetRange) return To<EnemyController::State_IdleStay>();
  return Stay("Running", SlowFade);
}
