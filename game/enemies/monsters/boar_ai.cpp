/*
 * Runs the boar's idle life and its reactions to blows. From standing it either walks on or sits
 * down, from sitting it may fall asleep or get up, and both sitting and sleep lead back to the
 * walk unless an alert comes first. Locked clips carry it from one posture to the next, played
 * just before the change of state. Chase, attack and leash return build on the base classes, which
 * are handed the boar's own clips.
 */
#include "game/enemies/monsters/boar_ai.hpp"

#include "engine/core/random.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(BoarAI);

namespace {
constexpr Name Idles[]{"BWalk L", "BWalk R",          "BWalk",      "BIdle",          "BEat",
                       "BDrink",  "BIdle SmallShake", "BIdle Look", "BIdle Big Shake"};
constexpr Name Attacks[]{"BAttack Bite", "BAttack Fangs 1", "BAttack Fangs 2", "BAttack Fangs Front"};
constexpr Name GetUp = "BSleep to Stand", Run = "Run";

constexpr float SitChance = 0.5f, SleepChance = 0.3f, GetUpChance = 0.3f;
constexpr double SitSeconds = 4;
constexpr int LeastSleepSeconds = 10, MostSleepSeconds = 24;
constexpr float FrontDegrees = 60, BackDegrees = 120;
}  // namespace

class BoarAI::State_IdleStay : public StateOf<BoarAI, EnemyController::State_IdleStay> {
 public:
  using StateOf::StateOf;

 private:
  StateBase* MoveOn() override {
    if (Random::Value() >= SitChance) return To<State_IdleWalk>();
    Ai()._animator->PlayLocked("BStand to Seat");
    return To<State_IdleSit>();
  }
};

// The seated clip is requested each frame until it gets its entrance, and only then does the
// sitting time start to count.
StateBase* BoarAI::State_IdleSit::Update() {
  if (!_seated) {
    _seated = Ai()._animator->Play("BSeat Idle")->EntranceSuccess();
    _sitting.Reset();
  } else if (_sitting.IsFired(SitSeconds)) {
    if (Random::Value() < SleepChance) {
      Ai()._animator->PlayLocked("BSeat to Sleep");
      return To<State_IdleSleep>();
    }
    // Sleep is rolled first, so this roll is reached in 0.7 of the cases. Getting up thus has a
    // chance of 0.7 * 0.3 = 0.21, and with 0.49 the boar stays seated.
    if (Random::Value() < GetUpChance) {
      Ai()._animator->PlayLocked(GetUp);
      return To<State_IdleWalk>();
    }
  }
  return this;
}

void BoarAI::State_IdleSleep::Enter(StateBase*) {
  _timeToWalk = Time::Now() + Random::Int(LeastSleepSeconds, MostSleepSeconds + 1);
}

StateBase* BoarAI::State_IdleSleep::Update() {
  if (Time::Now() <= _timeToWalk) return Stay("BSleep Idle");
  Ai()._animator->PlayLocked(GetUp);
  return To<State_IdleWalk>();
}

class BoarAI::State_Alert : public StateOf<BoarAI, EnemyController::State_Alert> {
  void Enter(StateBase* lastState) override {
    // The state it comes from tells its posture: only a sitting or sleeping boar has to get up,
    // while a standing one skips the clip.
    if (As<State_IdleSit>(lastState) || As<State_IdleSleep>(lastState)) Ai()._animator->PlayLocked(GetUp);
  }
};

class BoarAI::State_Attack : public MonsterController::State_Attack {
 public:
  State_Attack() : MonsterController::State_Attack(Attacks) {}

 private:
  StateBase* TurnInPlace() override { return Stay("Turn", SlowFade); }
};

void BoarAI::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleWalk>(Name("Walk"));
  stateMachine.AddState<State_IdleStay>(Idles);
  stateMachine.AddState<State_IdleSit>();
  stateMachine.AddState<State_IdleSleep>();
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>(Run);
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_LeashReturn>(Run);
}

Name BoarAI::HitAnimation(float degreesToTheRight) {
  static constexpr Name Hits[3][2]{
      {"BGetHit Front L", "BGetHit Front R"}, {"BGetHit L", "BGetHit R"}, {"BGetHit Back L", "BGetHit Back R"}};
  const float off = std::abs(degreesToTheRight);
  // The row is front, flank or back, the column left or right. At -90 degrees, off is 90, which
  // gives row 1, column 0: "BGetHit L". Exactly 0 counts as left, and exactly 120 still as the
  // flank.
  return Hits[off < FrontDegrees ? 0 : off <= BackDegrees ? 1 : 2][degreesToTheRight > 0];
}

void BoarAI::ReactToHit(const DamageTakenEventArgs& hit) {
  // With no damager to take a direction from, the blow counts as coming from straight ahead.
  const Vec3 from = hit.Damager ? hit.Damager->Tf().Position() - Tf().Position() : Tf().Forward();
  Flinch(HitAnimation(AngleTo(Tf().Forward(), from)));
  WakeUp(hit);
}

void BoarAI::Blocked(DamageValidationEventArgs&) {
  Flinch(Random::Value() < 0.5f ? Name("BGetHit Front R") : Name("BGetHit Front L"), _health->IsAlive() ? 0.1f : 0.5f);
}
