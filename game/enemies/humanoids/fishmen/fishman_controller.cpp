/*
 * Gives fish-men their calm behaviour, their random looks and their answers to hits and leaps.
 * Derived kinds call SetUpStates first and then add their own fighting states. The looks are drawn
 * once, in the first frame.
 */
#include "game/enemies/humanoids/fishmen/fishman_controller.hpp"

#include "game/enemies/controller/enemy_states.hpp"
#include "game/enemies/framework/melee_attacker.hpp"

namespace {
constexpr Name Idles[]{"Turn-Right-Relaxed", "Turn-Left-Relaxed", "Idle_break",          "Idle-Relaxed",
                       "Idle-Relaxed",       "Idle-Relaxed",      "Walk-Relaxed-single", "Walk-Relaxed-single"};
}

class FishmanController::State_IdleStay : public EnemyController::State_IdleStay {
 public:
  State_IdleStay() : EnemyController::State_IdleStay(Idles) { _exitOffset = StepExitOffset; }
};

void FishmanController::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleWalk>(Name("Locomotion-Relaxed"));
  stateMachine.AddState<State_IdleStay>();
  stateMachine.AddState<State_Alert>();
}

void FishmanController::Describe(Fields& f) {
  EnemyController::Describe(f);
  f("attacker", _attacker, Fill::Self);
  f("renderers", _renderers);
  f("materials", _materials);
  f("randomObjects", _randomObjects);
}

void FishmanController::OnCreated() {
  _ai->ShieldHitAnimations = {"Block_GetHit"};
  EnemyController::OnCreated();
}

void FishmanController::OnFirstFrame() {
  EnemyController::OnFirstFrame();
  RandomLooks::Skin(_renderers, _materials);
  RandomLooks::Shapes(_renderers);
  RandomLooks::Accessories(_randomObjects);
}

// The turn is spread over the whole time in the air, so that he faces the target when he lands.
void FishmanController::LeapTakeOff(float airTime) {
  Cry(_attack);
  _ai->RotateToTarget(airTime);
}

void FishmanController::ReactToHit(const DamageTakenEventArgs& hit) {
  // Only the flinch is held back, during "fatal-hit" or while something such as the water leap
  // grants immunity. He still turns on the attacker and raises the alarm.
  if (_animator->IsNot("fatal-hit") && !_ai->HitReactionImmunity.IsActive()) Flinch("Get_hit");
  TurnOnAttacker(hit);
  Alert();
}
