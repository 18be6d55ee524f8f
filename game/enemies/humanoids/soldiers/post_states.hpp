// The states of a fighter who has a post: he stands there, walks back to it, and can be stunned. The post is his
// initial place.
#pragma once
#include <memory>

#include "game/combat/over_time/dot.hpp"
#include "game/enemies/controller/enemy_states.hpp"
#include "game/enemies/humanoids/humanoid_controller.hpp"

class HumanoidController::State_Idle : public StateOf<HumanoidController, AIStateBase> {
 public:
  void Enter(StateBase*) override;
  StateBase* Update() override;

 protected:
  virtual void Stand() = 0;  // between his idle breaks

 private:
  float _idleBreakTime = 0;
  UpdateTimer _idleBreakTimer;
};

class HumanoidController::State_RelaxedWalk : public StateOf<HumanoidController, AIStateBase> {
 public:
  StateBase* Update() override;

 protected:
  virtual Name Run() const = 0;  // the animation in which he runs; empty: he walks
};

class HumanoidController::State_AlertAtPost : public State_Alert {
 public:
  StateBase* Update() override;
};

// This isn't a battle state, so noticing a target would end the stun. The soldier's MayNotice must return false
// meanwhile.
class HumanoidController::State_Stun : public StateOf<HumanoidController, AIStateBase> {
 public:
  ADot& Stunable();  // whenever this status starts, the machine enters this state

  void Enter(StateBase*) override;
  StateBase* Update() override;

 private:
  std::unique_ptr<ADot> _stunable;
};
