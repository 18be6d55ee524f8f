/*
 * Runs a bat's cycle of sleeping, fighting and flying home through a state machine. Its states
 * choose the animations and attacks, while Fly turns the body towards home, the target or the next
 * corner of its path. Sleep is the exception: there GlideToRoost moves the body by code. Both ways
 * home end at _initialPlace, which Initialize sets and also hands to the leash. The collision mask
 * of the mover is shared too: the sleeping state sets it on entry, and Fly looks after it once the
 * bat is awake.
 */
#include "game/enemies/monsters/fliers/flying_bat_ai.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/contacts.hpp"
#include "engine/physics/physics.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/props/invisible_wall.hpp"

REGISTER_TYPE(FlyingBatAi);

namespace {
constexpr Name SleepBreaks[]{"Sleeping Idle Break 1", "Sleeping Idle Break 2", "Sleeping Idle Break 3"};
constexpr Name BatHovers[]{"Fly Idle", "Fly Forward"};
constexpr Name BatBites[]{"Attack 1", "Attack 2"};

constexpr RangedFloat SleepBreakSeconds{5, 25}, BitePause{1, 3}, ScreamPause{1, 6};
constexpr RangedFloat FirstDodgeSeconds{5, 15}, LaterDodgeSeconds{15, 25};
constexpr float NearRoostMetres = 2, RoostPull = 5;
}  // namespace

class FlyingBatAi::State_Sleep : public StateOf<FlyingBatAi, State_IdleStill> {
 public:
  State_Sleep() : StateOf("Sleeping Idle") {}

  // On the very first entry there is no last state, so the bat starts out hanging and skips the
  // landing animation.
  void Enter(StateBase* lastState) override {
    if (lastState) Ai()._animator->PlayLocked("Fly Idle to Roost");
    _nextBreakTime = SleepBreakSeconds.GetRandom();
    Ai().PassThroughScenery(true);
  }
  void Exit(StateBase*) override { Ai()._animator->PlayLocked("Roost to Fly"); }

  StateBase* Update() override {
    // GlideToRoost heads for _initialPlace, which is set in Initialize, so nothing moves before
    // that has run.
    if (!Ai()._initialized) return this;
    Ai().GlideToRoost();
    // While a break plays, neither the timer nor the base idle gets a turn, so two breaks can't
    // overlap.
    if (_break.State() == TaskState::Running) return this;
    if (!_nextBreakTimer.IsFired(_nextBreakTime)) return State_IdleStill::Update();
    _nextBreakTime = SleepBreakSeconds.GetRandom();
    _break = Ai()._animator->Play(RandomItem(SleepBreaks))->ExitSuccess();
    return this;
  }

 private:
  Task<bool> _break;
  float _nextBreakTime = 0;
  UpdateTimer _nextBreakTimer;
};

class FlyingBatAi::State_AttackMelee : public StateOf<FlyingBatAi, MeleeAttack> {
  StateBase* Act() override {
    if (HasStruck()) return To<EnemyController::State_Battle>();
    // An attack that couldn't start gives a null result; the state then stays and tries again on
    // its next turn. The damage waits for the animation's "hit" event.
    if (auto bite = Attack(RandomItem(BatBites)))
      bite->SubscribeForEvent("hit", this, [this] { Ai()._attacker->HitColliders(); });
    return this;
  }
};

class FlyingBatAi::State_AttackRanged : public StateOf<FlyingBatAi, MeleeAttack> {
  StateBase* Act() override {
    if (HasTried()) return To<EnemyController::State_Battle>();
    // The particles start at the animation's "scream" event and not on entering the state, so they
    // match the opened mouth even if the animation blends in slowly.
    if (auto scream = Attack("Idle Break")) scream->SubscribeForEvent("scream", this, [this] { Ai()._scream.Play(); });
    return this;
  }
  Ref<AudioEffect> AttackCry() const override { return nullptr; }  // the scream has a sound of its own
};

class FlyingBatAi::State_Battle : public StateOf<FlyingBatAi, FlyingMonster::State_Battle> {
 public:
  State_Battle() : StateOf(BitePause) {}

  void Enter(StateBase* lastState) override {
    TimedBattle::Enter(lastState);
    // Forgets the hover of an earlier fight, so that Fight picks a new one at once.
    _hover = {};
    _nextScreamTime = ScreamPause.GetRandom();
    _nextDodgeTime = FirstDodgeSeconds.GetRandom();
  }

 private:
  // The order of the tests sets the priorities: too near means bite or back off, then comes the
  // scream, then the chase, and hovering is what remains. The scream's timer is asked last in its
  // condition, so it isn't consulted while the bat is out of range or may not attack.
  StateBase* Fight(float distance) override {
    if (distance < Ai()._attackRange) return IsAttackDue() ? To<State_AttackMelee>() : Stay("Fly Backward");
    if (Ai()._rangedAttackRange.Contains(distance) && MayAttack() && _rangedAttackTimer.IsFired(_nextScreamTime))
      return To<State_AttackRanged>();
    if (IsTooFar(distance)) return To<State_Chase>();
    if (_hover.State() != TaskState::Running) _hover = Ai()._animator->Play(NextHover())->ExitSuccess();
    return this;
  }

  // Called only when the last hover animation has ended, so a dodge that falls due waits for that
  // end. The first comes due after 5 to 15 s, later ones after 15 to 25 s.
  Name NextHover() {
    if (!_dodgeTimer.IsFired(_nextDodgeTime)) return RandomItem(BatHovers);
    _nextDodgeTime = LaterDodgeSeconds.GetRandom();
    return "Dodge";
  }

  Task<bool> _hover;
  float _nextScreamTime = 0, _nextDodgeTime = 0;
  UpdateTimer _rangedAttackTimer, _dodgeTimer;
};

void FlyingBatAi::SetUpStates(StateMachine& stateMachine) {
  // With the default of 3 m the return ends short of the roost; GlideToRoost covers the rest
  // during sleep.
  stateMachine.AddState<State_LeashReturn>(_roostArrivalDistance);
  stateMachine.AddState<State_Sleep>();
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>(Name("Fly"), AnimationData::DefaultCrossFade);
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_AttackMelee>();
  stateMachine.AddState<State_AttackRanged>();
}

void FlyingBatAi::Describe(Fields& f) {
  FlyingMonster::Describe(f);
  f("attacker", _attacker, Fill::Self);
  f("rangedAttackRange", _rangedAttackRange);
  f("rotationSpeed", _rotationSpeed);
  f("wingFlap", _wingFlap);
  f("renderers", _renderers);
  f("materials", _materials);
  f("scale", _scale);
  f("sleepPointTopRef", _sleepPointTopRef, Fill::Required);
  f("roostArrivalDistance", _roostArrivalDistance);
  _scream.Describe(f);
}

void FlyingBatAi::OnCreated() {
  FlyingMonster::OnCreated();
  // Must run before Initialize calls AddStatuses, which uses the owner that is stored here.
  _scream.SetUp(*_ai);
  CryAt("flap", _wingFlap);
}

void FlyingBatAi::Initialize(const SpawnOverrides&) {
  _initialized = true;
  const Vec3 perch = _sleepPointTopRef->Position();
  Tf().SetLocalScale(Vec3::One * _scale(Random::Value()));
  // Scaling moves the hanging point, so the body is shifted back by the same amount. With the body
  // at height 10 and the point at 10.5, doubling the size lifts the point to 11; the new place is
  // 10 + 10.5 - 11 = 9.5, and the point is at 10.5 again.
  SetInitialPlace(Tf().Position() + perch - _sleepPointTopRef->Position());
  _ai->Leash().SetHome(_initialPlace);

  RandomLooks::Skin(_renderers, _materials);
  RandomLooks::Shapes(_renderers);
  _scream.AddStatuses();
}

void FlyingBatAi::Fly() {
  // Sleep is left out because it can begin farther than 2 m from the roost: testing the distance
  // there would undo what State_Sleep::Enter has set and let scenery block the glide.
  if (!_ai->StateMachine().IsIn<State_Sleep>())
    PassThroughScenery(Distance(Tf().Position(), _initialPlace) <= NearRoostMetres);
  if (IsReturning())
    FlyTowards(_ai->Leash().Home());
  else if (const std::optional<Vec3> corner = NextCorner(); corner && IsInBattle())
    FlyTowards(AimFrom(*corner));
}

// Near its roost it flies through scenery: what it hangs from could be in its way.
void FlyingBatAi::PassThroughScenery(bool passes) {
  static const LayerMask scenery = Layers::Mask({"Default"});
  // Touches just the bit of the scenery layer, so other exclusions on the mover survive in both
  // directions.
  const LayerMask excluded = passes ? _mover->ExcludeLayers() | scenery : _mover->ExcludeLayers() & ~scenery;
  if (excluded != _mover->ExcludeLayers()) _mover->SetExcludeLayers(excluded);
}

void FlyingBatAi::GlideToRoost() {
  // Covers a share of what is left, so the glide slows down as it nears the roost. A frame of 0.02
  // s covers 10 percent; from 0.2 s on the limit of 1 lands it exactly, where a larger share would
  // overshoot.
  const float share = std::min(RoostPull * float(Time::Delta()), 1.f);
  if (!_ai->MovementDeactivator.IsActive()) _mover->Move((_initialPlace - Tf().Position()) * share);
  // Levels the body but keeps its heading. If it faces straight up or down there is no heading to
  // keep, and the rotation stays as it is.
  if (const Vec3 level = Normalized(Flat(Tf().Forward())); level != Vec3::Zero)
    Tf().SetRotation(Slerp(Tf().Rotation(), Quat::Look(level), share));
}

void FlyingBatAi::OnControllerHit(const ControllerHit& hit) {
  // Ignores this one pair of colliders, so the wall still stops others.
  if (hit.Collider->Find<InvisibleWall>()) Physics::IgnorePair(*hit.Collider, *_mover);
}
