// How a summoned skeleton stays near its leader, who is the FollowTarget of its TargetFinder. Has no effect without a
// leader.
#pragma once
#include "game/enemies/controller/enemy_states.hpp"

class Following {
 public:
  class State_Follow;

  void Recall(AI& ai) const;           // in every frame: sends him after a leader who is too far, even in mid-fight
  bool MayEngage(const AI& ai) const;  // only near his leader
  void Describe(Fields& f);

 private:
  float _stopFollowTargetRange = 2, _followTargetRange = 8;
};

// A battle state, so that noticing a target doesn't stop him.
class Following::State_Follow : public EnemyController::BattleState {
 public:
  explicit State_Follow(const Following& following) : _following(following) {}
  StateBase* Update() override;
  void Exit(StateBase*) override { HeadFor(Ai().Tf().Position()); }

 private:
  const Following& _following;
};
