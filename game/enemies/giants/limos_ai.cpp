#include "game/enemies/giants/limos_ai.hpp"

#include "engine/camera/impulse.hpp"
#include "engine/data/types.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "engine/particles/particle_system.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/giants/limos_states.hpp"
#include "game/enemies/humanoids/humanoid_controller.hpp"

REGISTER_TYPE(LimosAI);

namespace {
constexpr Name LimosIdles[]{"Turn-Right", "Turn-Left", "StartWalk", "Neutral Idle", "Neutral Idle", "Neutral Idle"};
constexpr Name LimosDeaths[]{"Death 2", "Death 3", "Death 4", "Death 5", "Death 6", "Death 7", "Death 8"};
constexpr RangedFloat FallsBeforeEnd{1, 2};  // seconds left of its death animation when the ragdoll takes over
}  // namespace

void LimosAI::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleWalk>(Name("Walking"));
  stateMachine.AddState<State_IdleStay>(LimosIdles);
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>(Name("Running"));
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_JumpAttack>();
  stateMachine.AddState<State_Leech>();
  stateMachine.AddState<State_GrabAndBite>();
  stateMachine.AddState<State_JumpAway>();
  stateMachine.AddState<State_ReturnToIdle>();
}

void LimosAI::Describe(Fields& f) {
  EnemyController::Describe(f);
  f("impulse", _impulse, Fill::Self);
  f("meleeAttacker", _meleeAttacker, Fill::Self);
  f("landedAttacker", _landedAttacker, Fill::Required);
  f("lifeSteelAttacker", _lifeSteelAttacker, Fill::Required);
  f("grabAttacker", _grabAttacker, Fill::Required);
  f("grabPosition", _grabPosition, Fill::Required);
  f("jumpRange", _jumpRange);
  f("leechRange", _leechRange);
  f("jumpFlyFallbackDuration", _jumpFlyFallbackDuration);
  f("maxRangeFromInitialPosition", _maxRangeFromInitialPosition, Fill::Required);
  f("initialPoint", _initialPoint);
  f("jumpSfx", _jumpSfx);
  f("landedSfx", _landedSfx);
  f("lifeLeech", _lifeLeech);
  f("eating", _eating);
  f("sniffing", _sniffing);
  f("bite", _bite);
  f("jumpIndicatorTemplate", _jumpIndicatorTemplate);
  f("leechIndicatorTemplate", _leechIndicatorTemplate);
  f("leechAreaVfxTemplate", _leechAreaVfxTemplate);
  f("landedVfx", _landedVfx);
}

void LimosAI::OnCreated() {
  EnemyController::OnCreated();
  CryAt("eating", _eating);
  CryAt("sniffing", _sniffing);
  CryAt("idle", _idle);
  CryAt("bite", _bite);
}

void LimosAI::OnFirstFrame() {
  if (_initialPoint) SetInitialPlace(_initialPoint->Position());
  EnemyController::OnFirstFrame();
}

void LimosAI::EachFrame() {
  if (Distance(Tf().Position(), _initialPlace) > _maxRangeFromInitialPosition)
    _ai->StateMachine().GoTo<State_ReturnToIdle>();
}

// It gives up its path only near the end: if it did so near a corner, it would run into the wall.
void LimosAI::Steer(Vec3 direction) {
  if (_ai->StateMachine().IsIn<AimedMove>()) return;  // it turns by itself
  if (_agent->RemainingDistance() < _agent->Radius)
    _agent->ResetPath();
  else
    EnemyController::Steer(direction);
}

void LimosAI::ReactToHit(const DamageTakenEventArgs& hit) {
  if (_ai->StateMachine().IsIn<IUnflinching>()) return;
  if (IsProjectile(hit.Damager)) {  // if each arrow made it flinch, it would never reach an archer
    WakeUp(hit);
    return;
  }
  Flinch(HumanoidController::HitAnimation(SideOf(hit.Owner)));
  TurnOnAttacker(hit);
  Alert();
}

void LimosAI::Collapse(const DamageTakenEventArgs& death) {
  if (_ai->StateMachine().GetState<State_JumpAttack>()->BreakOffFlight())
    _ai->ActivateRagdoll(death);  // there is no ground to sink to
  else
    FallAfter(PlayDeath(RandomItem(LimosDeaths))->WaitForExitTime(FallsBeforeEnd.GetRandom()), death).Detach();
}
