/*
 * Plays the dog's fight as a loop of chase, battle and attack. The chase engages only once the dog
 * faces its target well enough, battle holds changing stances until a bite is due, and the attack
 * state returns to battle once a bite has been tried. Animation events do the rest: "hit" strikes
 * through the attackers, and "flame" lights the fire for a moment. Steering reaches the animator
 * as a pace, which follows one of two gaits.
 */
#include "game/enemies/monsters/demon_dog_ai.hpp"

#include "engine/data/types.hpp"
#include "engine/particles/particle_system.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/controller/melee_states.hpp"

REGISTER_TYPE(DemonDogAi);

namespace {
// The two names listed twice come up twice as often as the others in an even pick.
constexpr Name DogIdles[]{"Idle",     "Idle",      "IdleSniff",   "IdleSniff",   "SniffsGround",
                          "LookLeft", "LookRight", "ScratchLeft", "ScratchRight"};
constexpr Name DogStances[]{"AttackIdle1", "AttackIdle2", "WalkBack", "Stalk",
                            "StrafeLeft",  "StrafeRight", "Bark1",    "Bark2"};
constexpr Name DogBites[]{"Attack1", "Attack2"};
constexpr Name DogHits[]{"GotHitFront", "GotHitBack", "GotHitRight", "GotHitLeft"};  // indexed by Side
constexpr Name DogMove = "Move";

// Engaging asks for more than staying does, so that small turns don't flip the dog between chase
// and battle. At a facing of 0.72 it wouldn't engage yet, but a battle already begun goes on.
constexpr float FacingToEngage = 0.75f, FacingToStay = 0.7f, GrowlChance = 0.2f;
constexpr RangedFloat DogPause{0, 7}, StanceSeconds{2, 3};
constexpr double GaitSeconds = 5, GrowlSeconds = 5, FlameSeconds = 0.7;
}  // namespace

class DemonDogAi::State_Chase : public EnemyController::State_Chase {
 public:
  State_Chase() : EnemyController::State_Chase(DogMove, AnimationData::DefaultCrossFade) {}

 private:
  StateBase* Engage() override {
    return FacingOfTarget() >= FacingToEngage ? EnemyController::State_Chase::Engage() : nullptr;
  }
};

class DemonDogAi::State_Battle : public StateOf<DemonDogAi, TimedBattle> {
 public:
  State_Battle() : StateOf(DogPause) {}

  void Enter(StateBase* lastState) override {
    TimedBattle::Enter(lastState);
    _idleAnimation = DogStances[0];
  }

  StateBase* Update() override {
    // The roll is made only when the timer fires, so with a chance of 0.2 every 5 seconds it
    // growls about once in 25 seconds of battle.
    if (_idleSfxTimer.IsFired(GrowlSeconds) && Random::Value() <= GrowlChance) Ai().Cry(Ai()._idle);
    return TimedBattle::Update();
  }

 private:
  StateBase* Fight(float distance) override {
    // This is tested before the bite, so a dog that has lost sight of its front goes back to the
    // chase even when an attack is due.
    if (IsTooFar(distance) || FacingOfTarget() < FacingToStay) return To<EnemyController::State_Chase>();
    if (distance < Ai()._attackRange && IsAttackDue()) return To<MeleeAttack>();
    if (_alterIdleTimer.IsFired(_alterIdleTime)) {
      _idleAnimation = RandomItem(DogStances);
      // Each stance gets its own length of 2 to 3 seconds, drawn together with it.
      _alterIdleTime = StanceSeconds.GetRandom();
    }
    return Stay(_idleAnimation);
  }

  Name _idleAnimation;
  float _alterIdleTime = 0;
  UpdateTimer _alterIdleTimer, _idleSfxTimer;
};

class DemonDogAi::State_Attack : public StateOf<DemonDogAi, MeleeAttack> {
  StateBase* Act() override {
    if (HasTried()) return To<State_Battle>();
    if (auto bite =
            Attack({.Animation = RandomItem(DogBites), .LockLayer = true, .CrossFade = 0, .IgnoreLocked = true}))
      bite->SubscribeForEvent("hit", this, &State_Attack::Snap);
    return this;
  }

  // The sound belongs to the snap itself and plays before the strike, whether or not anything is
  // hit.
  void Snap(const AnimationEvent& event) {
    Ai().Cry(Ai()._click);
    Strikes::ById(Ai()._attackers, event);
  }
};

void DemonDogAi::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleWalk>(Name("Stroll"));
  stateMachine.AddState<State_IdleStay>(DogIdles);
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>();
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_LeashReturn>(DogMove, AnimationData::DefaultCrossFade);
}

void DemonDogAi::Describe(Fields& f) {
  EnemyController::Describe(f);
  f("renderers", _renderers);
  f("attackers", _attackers, Fill::Child);
  f("strafeRotationSpeed", _strafeRotationSpeed);
  f("strafeRotationSpeedBattle", _strafeRotationSpeedBattle);
  f("bark", _bark);
  f("click", _click);
  f("flame", _flame);
  f("flameParticles", _flameParticles);
  f("flameTrigger", _flameTrigger, Fill::Required);
}

void DemonDogAi::OnCreated() {
  EnemyController::OnCreated();
  _mover->SetEnabled(true);
  // The trigger stays inactive until a "flame" event, so a dog that has just appeared burns
  // nobody.
  _flameTrigger->SetActive(false);
  for (auto particles : _flameParticles) particles->Stop();
  CryAt("bark", _bark);
  _animator->EventFired.Add(this, [this](const AnimationEvent& event) {
    if (event.Text == "flame") BreatheFire().Detach();
  });
}

void DemonDogAi::OnFirstFrame() {
  EnemyController::OnFirstFrame();
  // The condition picks the third and fourth shapes from the end: of 10 shapes, those with index 6
  // and 7.
  RandomLooks::Shapes(_renderers, [](int shape, int count) { return shape == count - 4 || shape == count - 3; });
}

void DemonDogAi::Steer(Vec3 direction) {
  const Vec3 level = Flat(direction);
  // In battle it turns more slowly by default, so the target can get round it: half a turn takes
  // 180 / 40 = 4.5 seconds, against 1.8 elsewhere.
  TurnIfFlagged(level, _ai->StateMachine().IsIn<State_Battle>() ? _strafeRotationSpeedBattle : _strafeRotationSpeed);
  EnemyController::Steer(level);

  if (_moveChangeSpeedTimer.IsFired(GaitSeconds)) _randomMoveSpeed = !_randomMoveSpeed;
  const float ahead = Dot(level, Tf().Forward());
  // The second gait turns the pace round: heading straight along the direction gives 0 instead of
  // 1, and standing square to it gives 1 instead of 0. On its way back to the leash the dog keeps
  // to the plain gait, so that it runs home.
  const float pace = _randomMoveSpeed && !_ai->Leash().IsReturning() ? 1 - ahead : ahead;
  _animator->Animator().SetFloat("y", pace, SteeringDamping, float(Time::Delta()));
}

bool DemonDogAi::ReactsTo(const DamageTakenEventArgs& hit) {
  TurnOnAttacker(hit);  // even a blow that doesn't hurt wakes it
  return EnemyController::ReactsTo(hit);
}

void DemonDogAi::ReactToHit(const DamageTakenEventArgs& hit) { Flinch(DogHits[size_t(SideOf(hit.Owner))]); }

// The trigger is active for 0.7 seconds from the event, whatever the length of the clip. The wait
// is tied to this component.
Task<> DemonDogAi::BreatheFire() {
  Cry(_flame);
  for (auto particles : _flameParticles) particles->Play();
  _flameTrigger->SetActive(true);
  co_await Wait::Seconds(FlameSeconds, this);
  _flameTrigger->SetActive(false);
}
