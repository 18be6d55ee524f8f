/*
 * Turns the archer into a soldier with a post, a shield guard that can be worn down, and a stun.
 * Idling and walking back use the shared post states with animations chosen here, while the
 * fighting states come from the base classes. Damage taken feeds CountBlock, which counts blocked
 * blows and starts BreakGuard when the capacity is used up; flinching and waking go separately
 * through ReactToHit.
 */
#include "game/enemies/humanoids/soldiers/soldier_ai_archer.hpp"

#include "engine/data/types.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/humanoids/archers/archer_states.hpp"
#include "game/enemies/humanoids/soldiers/post_states.hpp"
#include "game/player/defence/block_tags.hpp"

REGISTER_TYPE(SoldierAi_Archer);

namespace {
constexpr Name Idles[]{"Relax-Idle", "Neutral Idle", "Idle_Generic", "idle-loop-1", "idle-loop-2", "idle-loop-3"};
constexpr Name Knockbacks[]{"Armed-Shield-Knockback-Back1", "Armed-Shield-Knockback-Back2"};
constexpr int HeavyBlowWeight = 3, StunsAfterBreak = 3;
}  // namespace

// Starts a random idle animation in each frame, until the random choice is the one that plays already. The soldier
// keeps that one until his next idle break.
class SoldierAi_Archer::State_Idle : public StateOf<SoldierAi_Archer, HumanoidController::State_Idle> {
  void Enter(StateBase* lastState) override {
    // Stand plays _idle, so it needs a value before the first update.
    _idle = RandomItem(Idles);
    StateOf::Enter(lastState);
  }
  void Stand() override {
    if (Ai()._animator->Play(_idle)->EntranceSuccess()) _idle = RandomItem(Idles);
  }

  Name _idle;
};

class SoldierAi_Archer::State_RelaxedWalk : public StateOf<SoldierAi_Archer, HumanoidController::State_RelaxedWalk> {
  Name Run() const override { return Ai()._run ? Ai().Footwork() : Name(); }
};

void SoldierAi_Archer::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_Idle>();
  stateMachine.AddState<State_RelaxedWalk>();
  stateMachine.AddState<State_AlertAtPost>();
  stateMachine.AddState<State_Chase>();
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_RunTo>();
  stateMachine.AddState<State_Stun>();
}

void SoldierAi_Archer::GoToInitialState(StateMachine& stateMachine) { stateMachine.GoTo<State_Idle>(); }

const ArcherAI::Manner& SoldierAi_Archer::KindsManner() const {
  // Static, because the method returns a reference to it.
  static constexpr Manner Soldier{.Idles = Idles,
                                  .StaffEnlargement = 0.1f,
                                  .AttackCryChance = 0.3f,
                                  .TurnsWhileWaiting = false,
                                  .ChaseFade = AnimationData::DefaultCrossFade,
                                  .DropsGuardAfterChase = false};
  return Soldier;
}

void SoldierAi_Archer::Describe(Fields& f) {
  ArcherAI::Describe(f);
  f("blockingCapacity", _blockingCapacity);
  f("run", _run);
}

void SoldierAi_Archer::OnCreated() {
  _currentBlockingCapacity = _blockingCapacity;
  _backSpeed = UnsureBackSpeed.GetRandom();
  ArcherAI::OnCreated();
  _health->DamageTaken.Add(this, &SoldierAi_Archer::CountBlock);
}

// The status lives in the stun state, so SetUpStates must have added that state before anybody
// asks for it.
ADot& SoldierAi_Archer::Stunable() { return _ai->StateMachine().GetState<State_Stun>()->Stunable(); }
bool SoldierAi_Archer::IsStunned() const { return _ai->StateMachine().IsIn<State_Stun>(); }

Name SoldierAi_Archer::Footwork() const {
  if (!_equipment->IsArmed()) return IsInBattle() ? Name("Movement-Unarmed") : Name("Movement-Relaxed");
  // The shield is tested before the bow, so it decides the footwork whatever else he holds.
  if (_equipment->IsShielded()) return "Movement-Armed-Shield";
  return _equipment->IsBow() ? Name("Movement-Armed-Bow") : Name("Movement-Armed");
}

void SoldierAi_Archer::ReactToHit(const DamageTakenEventArgs& hit) {
  Flinch(HitAnimation(SideOf(hit.Owner)));
  // He flinches even when stunned, but isn't woken, since that could take him out of the stun
  // early.
  if (!IsStunned()) WakeUp(hit);
}

void SoldierAi_Archer::CountBlock(const DamageTakenEventArgs& hit) {
  if (!hit.CustomData().Has<AttackBlockedEventTag>()) return;
  // With a capacity of 4, a heavy blow leaves 1 and a light one then breaks the guard. Two heavy
  // blows give 4 - 3 - 3 = -2, which breaks it too; the excess isn't carried over.
  _currentBlockingCapacity -= hit.CustomData().Has(WeaponData::AttackType::Heavy) ? HeavyBlowWeight : 1;
  if (_currentBlockingCapacity > 0) return;
  // Refilled before the knockback starts, so that blows blocked during it count towards the next
  // break.
  _currentBlockingCapacity = _blockingCapacity;
  BreakGuard().Detach();
}

// Plays one knockback and then up to three stuns, waiting for each to end. If one doesn't finish,
// for example because another animation replaces it, the rest is dropped. This is a sequence of
// animations only; it doesn't enter State_Stun.
Task<> SoldierAi_Archer::BreakGuard() {
  // IgnoreLocked lets the knockback interrupt a locked animation.
  const AnimationData knockback{.Animation = RandomItem(Knockbacks),
                                .LockLayer = true,
                                .CrossFade = 0.1f,
                                .ExitFixedTimeOffset = 0.5f,
                                .IgnoreLocked = true};
  // TransitionToSelf is needed because the same animation is played several times in a row.
  const AnimationData stun{.Animation = "stun", .LockLayer = true, .CrossFade = 0.5f, .TransitionToSelf = true};
  bool goesOn = co_await _animator->Play(knockback)->ExitSuccess();
  for (int i = 0; goesOn && i < StunsAfterBreak; ++i) goesOn = co_await _animator->Play(stun)->ExitSuccess();
}
