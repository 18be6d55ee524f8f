/*
 * Controls a worm that stays where it is: it lies hidden, breaks out when alerted, then bites or
 * sweeps whatever comes near. The first alert is diverted to State_Appear, whose coroutine Rise
 * plays the warning and the emergence and then raises the alert again, this time leading to
 * battle. Bites and sweeps deal damage in different ways: bites through a listener that is
 * connected once in OnCreated, sweeps through State_Attack in each frame between two animation
 * events. GetAbout makes the head follow the target independently of the states.
 */
#include "game/enemies/monsters/giant_worm_ai.hpp"

#include "engine/data/types.hpp"
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/controller/tools/attack_marks.hpp"
#include "game/enemies/controller/tools/random_looks.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"

REGISTER_TYPE(GiantWormAi);

namespace {
constexpr Name WormStances[]{"Idle", "Idle", "Idle", "IdleBreak", "Cast1"};
constexpr Name Buried = "Hidden";

constexpr RangedFloat WormPause{0, 7}, ToppleBeforeEnd{0, 0.5f};
constexpr double RumbleSeconds = 1, WarningSeconds = 1, RiseMarkerSeconds = 3, RiseDustSeconds = 8;
constexpr float RiseDustHeight = 0.1f, WormAimHeight = 0.5f;
}  // namespace

class GiantWormAi::State_Hidden : public StateOf<GiantWormAi, AIStateBase>, public IDormantState {
 public:
  void Enter(StateBase*) override { Ai().ShowItself(false); }
  void Exit(StateBase*) override { Ai().ShowItself(true); }
  StateBase* Update() override { return Stay(Buried); }
};

class GiantWormAi::State_Idle : public State_IdleStill {
 public:
  State_Idle() : State_IdleStill("Idle") {}
};

class GiantWormAi::State_Appear : public StateOf<GiantWormAi, BattleState>, public IEmergingState {
 public:
  // Rise runs on by itself while this state merely holds the buried pose. The alert at its end is
  // what leads out of here.
  void Enter(StateBase*) override { Ai().Rise().Detach(); }
  StateBase* Update() override { return Stay(Buried); }
};

class GiantWormAi::State_Alert : public EnemyController::State_Alert {
 public:
  void Enter(StateBase* lastState) override {
    // Applies just to an alert out of hiding. The alert that Rise raises comes from State_Appear,
    // so it passes this test and goes on to Update.
    if (As<State_Hidden>(lastState)) Machine().GoTo(To<State_Appear>());
  }
  StateBase* Update() override {
    if (HasValidTarget()) return To<EnemyController::State_Battle>();
    // Without a target it idles in the open, as CalmState also has it after a leash return;
    // neither way buries it again.
    return To<State_Idle>();
  }
};

class GiantWormAi::State_Attack : public StateOf<GiantWormAi, BattleState>, public IAttackState {
 public:
  // The state object is used again for later attacks. An interrupted sweep would otherwise leave
  // its flag set, and its old victims would be spared by the next one.
  void Enter(StateBase*) override {
    _blow = nullptr;
    _isSweeping = false;
    _swept.clear();
    _aoeTime = Ai()._aoeCooldown.GetRandom();
  }

  StateBase* Update() override {
    if (!HasValidTarget()) return To<State_Alert>();
    if (!_blow) {
      Attack(Ai()._aoeTimer.IsFired(_aoeTime));
      return this;
    }
    // Also true if the blow was cut short, so an interruption can't trap the worm in this state.
    if (_blow->ExitSuccess().State() != TaskState::Running) return To<EnemyController::State_Battle>();
    // While frozen it deals no damage, but the sweep stays open and goes on hitting if it thaws
    // before "a-end".
    if (_isSweeping && !Owner()->IsFrozenOrPetrified())
      for (auto attacker : Ai()._attack2Attackers) attacker->HitColliders({.Set = &_swept});
    return this;
  }

 private:
  void Attack(bool isSweep) {
    const Ptr<ITransitionResult> blow = Ai()._animator->Play(
        {.Animation = isSweep ? Name("Attack02") : Name("Attack01"), .LockLayer = true, .TransitionToSelf = true});
    // A refused animation leaves _blow null, so Update tries again in the next frame.
    if (!blow->EntranceSuccess()) return;
    _blow = blow;
    Ai().Cry(isSweep ? Ai()._sweep : Ai()._attack);
    if (!isSweep) {
      // Only the bite turns quickly to the target. It returns before the sweep's events are
      // subscribed, as its damage comes from the "hit" events handled in OnCreated.
      Ai()._ai->RotateToTarget(QuickTurnSeconds);
      return;
    }
    blow->SubscribeForEvent("a-start", this, [this] { _isSweeping = true; });
    blow->SubscribeForEvent("a-end", this, [this] { _isSweeping = false; });
  }

  Ptr<ITransitionResult> _blow;
  bool _isSweeping = false;
  MeleeAttacker::HitSet _swept;  // a sweep hits each victim once, with any part of the body
  float _aoeTime = 0;
};

class GiantWormAi::State_Battle : public StateOf<GiantWormAi, TimedBattle> {
 public:
  State_Battle() : StateOf(WormPause, WormStances) {}
  bool CanFightFromHere() const override { return true; }  // it can't go anywhere else

 private:
  StateBase* Fight(float distance) override {
    // A target out of reach isn't chased; the worm keeps up its stances until it comes closer.
    return distance < Ai()._attackRange && IsAttackDue() ? To<State_Attack>() : Stay(Strafe());
  }
};

class GiantWormAi::State_LeashReturn : public EnemyLeashReturnState {
  StateBase* CalmState() override { return Machine().FindState<State_Idle>(); }
  // Empty because a return has no way to cover: the worm hasn't left its place.
  void Move() override {}
};

void GiantWormAi::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_Hidden>();
  stateMachine.AddState<State_Idle>();
  stateMachine.AddState<State_Appear>();
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_LeashReturn>();
}

void GiantWormAi::GoToInitialState(StateMachine& stateMachine) { stateMachine.GoTo<State_Hidden>(); }

void GiantWormAi::Describe(Fields& f) {
  EnemyController::Describe(f);
  f("attackers", _attackers);
  f("attack2Attackers", _attack2Attackers);
  f("aoeCooldown", _aoeCooldown);
  f("strafeRotationSpeed", _strafeRotationSpeed);
  f("sweep", _sweep);
  f("roar", _roar);
  f("appear", _appear);
  f("appearIndicator", _appearIndicator);
  f("appearVfx", _appearVfx);
  f("hideWhenHidden", _hideWhenHidden);
  f("deactivateOnDeath", _deactivateOnDeath);
  f("disableOnRagdoll", _disableOnRagdoll);
  f("ikTarget", _ikTarget, Fill::Required);
  f("ikMoveSpeed", _ikMoveSpeed);
}

void GiantWormAi::OnCreated() {
  EnemyController::OnCreated();
  // An attacker in both lists keeps its part in the bite and loses that in the sweep: with bites A
  // and B and a sweep of A, B and C, just C sweeps.
  for (const Ref<MeleeAttacker> bite : _attackers) std::erase(_attack2Attackers, bite);
  _ai->MoverDisabler.Activate("staticWorm");
  CryAt("roar", _roar);
  // Connected once for the worm's life, so it hears the "hit" events of whatever animation fires
  // them, with no subscription per attack.
  _animator->EventFired.Add(this, [this](const AnimationEvent& event) {
    if (event.Text == "hit") Strikes::ByIndex(_attackers, event);
  });
}

void GiantWormAi::OnFirstFrame() {
  EnemyController::OnFirstFrame();
  RandomLooks::Heading(Tf());
}

bool GiantWormAi::MayNotice() const { return !_ai->IsFrozenOrPetrified(); }

void GiantWormAi::GetAbout() {
  const Ref<SceneObject> target = _targetFinder->Target();
  if (!target || _ai->IsFrozenOrPetrified()) return;
  const Vec3 prey = target->Tf().Position();
  const float step = _ikMoveSpeed * float(Time::Delta());
  // The head's goal trails the prey at a limited speed, so a quick target can outrun it: at 2 m/s
  // a frame of 0.02 s brings it 4 cm closer. Without a target, or while frozen, it stays where it
  // was.
  _ikTarget->SetPosition(MoveTowards(_ikTarget->Position(), prey + Vec3::Up * WormAimHeight, step));
  TurnIfFlagged(prey - Tf().Position(), _strafeRotationSpeed);
}

// A hidden worm is on the layer of scenery, where searches for enemies don't find it.
void GiantWormAi::ShowItself(bool isShown) {
  Object().SetLayer(Layers::Index(isShown ? "enemy-controller" : "Default"));
  for (auto part : _hideWhenHidden) part->SetActive(isShown);
}

// The worm breaks out 2 s after the alert: 1 s of rumble, then 1 s of warning. The marker is put
// down after the first second for 3 s, so it outlasts the start of the emergence by 2 s.
Task<> GiantWormAi::Rise() {
  co_await Wait::Seconds(RumbleSeconds, this);
  // It may be killed during a wait, and the coroutine would still resume; so its life is checked
  // after each wait, before anything more is shown or alerted.
  if (!_health->IsAlive()) co_return;
  AttackMarks::Warn(AttackMarks::Of::Mages, _appearIndicator, Tf().Position(), RiseMarkerSeconds);
  co_await Wait::Seconds(WarningSeconds, this);
  if (!_health->IsAlive()) co_return;

  for (const Ptr<AudioEffect>& sound : _appear) Cry(sound);
  AttackMarks::Show(_appearVfx, Tf().Position() + Vec3::Up * RiseDustHeight, RiseDustSeconds);
  co_await _animator->PlayLocked("Appear")->WaitForExit();
  if (Alive()) Alert();
}

bool GiantWormAi::ReactsTo(const DamageTakenEventArgs& hit) {
  // A hit during an attack gets no reaction, so its animation can't break off the blow.
  return EnemyController::ReactsTo(hit) && !_ai->StateMachine().IsIn<State_Attack>();
}

void GiantWormAi::ReactToHit(const DamageTakenEventArgs& hit) {
  _animator->Play({.Animation = "GotHitBody", .LockLayer = true, .CrossFade = 0.1f, .ExitFixedTimeOffset = 0.1f});
  TurnOnAttacker(hit);
  Alert();
}

// Takes the event by value, since the coroutine still needs it after the caller's own has gone.
Task<> GiantWormAi::Topple(DamageTakenEventArgs death) {
  for (auto part : _deactivateOnDeath) part->SetActive(false);
  // The fall begins up to 0.5 s before the death animation ends, so the body doesn't first come to
  // rest in its last pose.
  co_await FallAfter(PlayDeath("Death")->WaitForExitTime(ToppleBeforeEnd.GetRandom()), death);
  if (_disableOnRagdoll) _disableOnRagdoll->SetEnabled(false);
}
