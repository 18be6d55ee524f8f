/*
 * Runs at its target and, once that is in range with no wall between, strikes one random blow
 * after another. State_Chase and State_Attack pass control to each other by nearly the same test
 * of range and walls, and the attack turns on the spot first if it isn't facing the target. The
 * damage waits for the events of the blow's animation, and is dealt by the held weapon or, without
 * one, by the MeleeAttacker. On death a random fall is played, after which the animation is
 * switched off.
 */
#include "game/enemies/giants/minotaur_ai_legacy.hpp"

#include "engine/data/types.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/melee_attacker.hpp"

REGISTER_TYPE(MinotaurAI_Legacy);

namespace {
// "Neutral Idle" fills three of the seven places, so an even draw takes it in 3 of 7 cases.
constexpr Name MinotaurIdles[]{"Turn-Right",   "Turn-Left",    "StartWalk",   "Mutant Idle",
                               "Neutral Idle", "Neutral Idle", "Neutral Idle"};
constexpr Name MinotaurDeaths[]{"Death 2", "Death 3", "Death 4", "Death 5", "Death 6", "Death 7", "Death 8"};
}  // namespace

class MinotaurAI_Legacy::State_IdleWalk : public StateOf<MinotaurAI_Legacy, EnemyController::State_IdleWalk> {
 public:
  State_IdleWalk() : StateOf(Name("Walking")) {}

 private:
  void Enter(StateBase* lastState) override {
    // If it isn't to stroll, the walk must not be begun, since Update leaves for State_IdleStay at
    // once.
    if (Ai()._idleWalk) StateOf::Enter(lastState);
  }
  StateBase* Update() override { return Ai()._idleWalk ? StateOf::Update() : To<State_IdleStay>(); }
};

class MinotaurAI_Legacy::State_Attack : public StateOf<MinotaurAI_Legacy, MeleeAttack> {
  static constexpr Name UnarmedAttacks[]{"Attack-1", "Attack-2", "Attack-3"};
  static constexpr Name ArmedAttacks[]{"ArmedAttack-1", "ArmedAttack-2", "ArmedAttack-3",
                                       "ArmedAttack-4", "ArmedAttack-5", "ArmedAttack-6"};
  static constexpr float KickChance = 0.1f, TurnSeconds = 1;

  StateBase* Act() override {
    if (DistanceToTarget() > Ai()._attackRange || IsWalledOff()) return To<EnemyController::State_Chase>();
    if (!IsFacingTarget()) return Stay("Turn", SlowFade);

    const AnimationData request{.Animation = Choose(), .LockLayer = true, .CrossFade = 0.2f, .TransitionToSelf = true};
    if (const auto blow = Attack(request, TurnSeconds)) {
      blow->SubscribeForEvent("hit", this, &State_Attack::Strike);
      // Without a weapon there is no swing to start, and "hit" is enough.
      if (const Ref<MeleeWeapon> weapon = Weapon()) blow->SubscribeForEvent("attack", weapon.Get(), &StartSwing);
    }
    return this;
  }

  Name Choose() const {
    // Drawn first, armed or not. The other 90% are shared by three unarmed blows or six armed
    // ones, about 30% or 15% for each.
    if (Random::Value() < KickChance) return "Kick";
    return IsArmed() ? RandomItem(ArmedAttacks) : RandomItem(UnarmedAttacks);
  }

  void Strike() {
    MeleeAttacker& volume = *Ai().Find<MeleeAttacker>();
    // Asked again at the moment of the hit, so what counts is what it holds now, not what it held
    // when the blow was chosen.
    if (!IsArmed())
      volume.HitColliders();
    else if (const Ref<MeleeWeapon> weapon = Weapon())
      HitWith(volume, *weapon);
  }

  bool IsArmed() const { return Ai()._equipment && Ai()._equipment->IsArmed(); }
  Ref<MeleeWeapon> Weapon() const { return IsArmed() ? Ai()._equipment->RightArm().Model<MeleeWeapon>() : nullptr; }
};

class MinotaurAI_Legacy::State_Chase : public StateOf<MinotaurAI_Legacy, EnemyController::State_Chase> {
 public:
  State_Chase() : StateOf(Name("Running")) {}

 private:
  StateBase* Engage() override {
    // At exactly the attack range a chase goes on, while an attack that has begun isn't broken
    // off, since that tests for greater.
    return DistanceToTarget() < Ai()._attackRange && !IsWalledOff() ? To<State_Attack>() : nullptr;
  }
};

void MinotaurAI_Legacy::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleWalk>();
  stateMachine.AddState<State_IdleStay>(MinotaurIdles);
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>();
  stateMachine.AddState<State_Attack>();
}

void MinotaurAI_Legacy::Describe(Fields& f) {
  EnemyController::Describe(f);
  f("idleWalk", _idleWalk);
}

// A stroll ends at the first corner that it comes near. In a fight it steers on, or it might never face its target.
void MinotaurAI_Legacy::Steer(Vec3 direction) {
  if (!IsInBattle() && Distance(_agent->SteeringTarget(), Tf().Position()) < _agent->Radius)
    _agent->ResetPath();
  else
    EnemyController::Steer(direction);
}

Task<> MinotaurAI_Legacy::FallAndLieStill() {
  // Its own blows lock the layer, so the fall has to ignore the lock to cut in on one.
  const AnimationData request{
      .Animation = RandomItem(MinotaurDeaths), .LockLayer = true, .CrossFade = 0.1f, .IgnoreLocked = true};
  co_await _animator->Play(request)->WaitForExit();
  if (!Alive() || Dying()) co_return;  // it was streamed out as it fell
  // Must wait for the end of the animation, or the body would freeze halfway through its fall.
  _animator->SetEnabled(false);
  _animator->Animator().SetEnabled(false);
}
