/*
 * Runs a fish-man who fights with a bow, on states of his own that don't use ArcherAI. State_Chase
 * brings him into the band, State_Battle moves him about until a shot is due, and State_Attack
 * plays the shot and returns to State_Chase. They share _chaseRange, _keepPosition and
 * _moveBackwards, the last of which tells Steer to walk him backwards. When he leaps out of water,
 * LeapStrike hits those around him with the bow's damage.
 */
#include "game/enemies/humanoids/fishmen/fishmen_ai_archer.hpp"

#include "engine/data/types.hpp"
#include "game/combat/weapons/ranged/weapon_bow.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/enemies/controller/enemy_states.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"

REGISTER_TYPE(FishmenAI_Archer);

namespace {
constexpr Name ArcherWalk = "Locomotion", ArcherTurn = "Turn";
constexpr Name ArcherStrafes[]{ArcherTurn, ArcherTurn, "WalkBack-single", "Dodge"};
constexpr float SentrySightMetres = 20, AtPostMetres = 0.25f;
constexpr float AimSeconds = 1, BowAttackSeconds = 0.45f;
}  // namespace

class FishmenAI_Archer::State_Chase : public StateOf<FishmenAI_Archer, EnemyController::State_Chase> {
 public:
  State_Chase() : StateOf(ArcherWalk) {}

 private:
  // Otherwise he would go on walking backwards in the next state.
  void Exit(StateBase*) override { Ai()._moveBackwards = false; }

  StateBase* Engage() override {
    const RangedFloat band = Ai()._chaseRange;
    const float distance = DistanceToTarget();
    // One who keeps his position goes straight to State_Battle, whatever the distance or the view.
    if (Ai()._keepPosition || (band.Contains(distance) && Owner()->SeesTarget()))
      return To<EnemyController::State_Battle>();
    if (distance < band.MinValue) {
      const Vec3 target = Target()->Tf().Position();
      // Midway in the band, on his own side of the target: with a band of 8 to 16 and a distance
      // of 5, the goal is 12 from the target.
      HeadFor(target + Normalized(Ai().Tf().Position() - target) * band.Middle());
      Ai()._moveBackwards = true;
    }
    return nullptr;
  }

  StateBase* StandBy() override {  // he shoots if he can't back away any further
    const bool shoots = DistanceToTarget() < Ai()._chaseRange.MinValue && Owner()->SeesTarget();
    return shoots ? To<EnemyController::State_Battle>() : StateOf::StandBy();
  }
};

class FishmenAI_Archer::State_Battle : public StateOf<FishmenAI_Archer, EnemyController::State_Battle> {
 public:
  State_Battle() : StateOf(ArcherStrafes, 2, 4) {}

 private:
  void Enter(StateBase* lastState) override {
    StateOf::Enter(lastState);
    _nextAttackTime = Ai()._shootRate.GetRandom();
  }

  StateBase* Update() override {
    if (!HasValidTarget()) return To<State_Alert>();
    FishmenAI_Archer& archer = Ai();
    HeadFor(archer.Goal(*Target()));
    // Being too near is no reason to leave. If it were, an archer who can't back away would swap
    // endlessly between this state and State_Chase, whose StandBy sends him here to shoot.
    const bool hasLostRange = DistanceToTarget() > archer._chaseRange.MaxValue;
    if (!archer._keepPosition && (hasLostRange || !Owner()->SeesTarget())) return To<State_Chase>();
    if (Owner()->ReadyToShoot(_nextAttackTimer, _nextAttackTime)) return To<EnemyController::State_Attack>();
    if (archer._keepPosition) return Stay(archer.IsOffPost() ? ArcherWalk : Name("Idle"));
    const auto step = archer._animator->Play({.Animation = Strafe(), .ExitFixedTimeOffset = StepExitOffset});
    // Started only when the animation was really entered, so that each step has one routine
    // waiting for its end.
    if (step->EntranceSuccess()) TurnAfter(step).Detach();
    return this;
  }

  // A step back or a dodge is made once; then he only turns until Strafe() picks the next move.
  Task<> TurnAfter(Ptr<ITransitionResult> step) {
    // A step that was cut short leaves the chosen move as it is.
    if (co_await step->ExitSuccess()) _animation = ArcherTurn;
  }

  float _nextAttackTime = 0;
  UpdateTimer _nextAttackTimer;
};

// _shot holds the progress: empty means that no shot has begun, and a finished task means that it
// is over, whether the animation ran to its end or was interrupted.
class FishmenAI_Archer::State_Attack : public StateOf<FishmenAI_Archer, EnemyController::State_Attack> {
  void Enter(StateBase*) override { _shot.reset(); }

  StateBase* Update() override {
    if (!HasValidTarget()) return To<State_Chase>();
    HeadFor(Ai().Goal(*Target()));
    if (!_shot)
      Shoot();
    else if (_shot->State() != TaskState::Running)
      return To<State_Chase>();
    return this;
  }

  void Shoot() {
    const Ptr<ITransitionResult> shot =
        Ai()._animator->Play({.Animation = "Attack_Bow", .LockLayer = true, .CrossFade = 0, .TransitionToSelf = true});
    // With _shot still empty, Update tries again in the next frame.
    if (!shot->EntranceSuccess()) return;
    Owner()->RotateToTarget(AimSeconds);
    Ai().Cry(Ai()._attack);
    const Ref<WeaponBow> bow = Ai().Bow();
    if (!bow) return;
    // The bow follows the animation through three events: it is drawn, its attack is opened, and
    // the arrow leaves. Subscribing before the task is stored keeps all three tied to this one
    // playing.
    shot->SubscribeForEvent("draw", bow.Get(), &WeaponBow::Draw);
    shot->SubscribeForEvent("attack", bow.Get(), [](WeaponBow& held) {
      held.StartAttack(BowAttackSeconds, WeaponData::AttackType::Light, nullptr, {}, {}, {});
    });
    shot->SubscribeForEvent("shoot", bow.Get(), [](WeaponBow& held) { held.Shoot(); });
    _shot = shot->ExitSuccess();
  }

  std::optional<Task<bool>> _shot;
};

class FishmenAI_Archer::State_LeashReturn : public StateOf<FishmenAI_Archer, EnemyController::State_LeashReturn> {
 public:
  State_LeashReturn() : StateOf(ArcherWalk) {}
  void Enter(StateBase*) override { Ai()._moveBackwards = false; }
};

void FishmenAI_Archer::SetUpStates(StateMachine& stateMachine) {
  FishmanController::SetUpStates(stateMachine);
  stateMachine.AddState<State_Chase>();
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_LeashReturn>();
}

void FishmenAI_Archer::Describe(Fields& f) {
  FishmanController::Describe(f);
  f("shootRate", _shootRate);
  f("shootRateByLevel", _shootRateByLevel);
  f("keepPosition", _keepPosition);
  f("leapStrikeScale", _leapStrikeScale);
}

void FishmenAI_Archer::Initialize(const SpawnOverrides& overrides) {
  if (overrides.Has("stay")) {
    _keepPosition = true;
    _targetFinder->SetRange(SentrySightMetres);
  }
  // The factor scales both ends of the range: a rate of 4 to 8 with a factor of 0.5 becomes 2 to
  // 4.
  if (auto* level = overrides.Find("level")) _shootRate = _shootRate * _shootRateByLevel(float(level->Int));
}

// Walking backwards mirrors the turn.
void FishmenAI_Archer::Steer(Vec3 direction) {
  // A turn value of 0.4 gives x = 0.4 and y = 1 forwards, but x = -0.4 and y = -1 backwards. Only
  // x is damped; y switches at once.
  const float sense = _moveBackwards ? -1 : 1;
  Animator& animator = _animator->Animator();
  animator.SetFloat("x", sense * TurnValue(Tf().Forward(), direction), SteeringDamping, float(Time::Delta()));
  animator.SetFloat("y", sense);
}

bool FishmenAI_Archer::IsOffPost() const {
  // The tolerance lets him settle; he would hardly ever stand on the exact point. An archer free
  // to roam is never off his post.
  return _keepPosition && Distance(Tf().Position(), _initialPlace) > AtPostMetres;
}

Ref<WeaponBow> FishmenAI_Archer::Bow() const { return _equipment->LeftArm().Model<WeaponBow>(); }

void FishmenAI_Archer::LeapStrike() {
  const Ref<WeaponBow> bow = Bow();
  if (!bow) return;
  // Holds the bow by reference, so it is valid only until this function returns.
  auto withBow = [&](MeleeAttacker::Colliders overlapped) { return LeapHit(overlapped, *bow); };
  _attacker->HitColliders({.HitDelegate = withBow});
}

// Deals the bow's physical damage, scaled by _leapStrikeScale, to the owners of the overlapped
// colliders. The result tells whether anyone was found, not whether damage was done.
bool FishmenAI_Archer::LeapHit(MeleeAttacker::Colliders overlapped, const WeaponBow& bow) {
  const std::vector<DamagePair> damages = bow.ModifiedDamages();
  std::vector<Ref<Health>> struck;
  for (const Ref<Collider> collider : overlapped) {
    const Ref<Health> victim = collider ? collider->FindAbove<Health>() : nullptr;
    // A body can have several colliders; counting its Health once keeps it from being hit once for
    // each of them.
    if (!victim || !AddUnique(struck, victim)) continue;
    // The victim is tested again for each pair, since the damage before may have destroyed him. A
    // value of 30 at a scale of 0.5 deals 15, while 1 at 0.2 would round to 0 and is raised to 1.
    for (const DamagePair& pair : damages)
      if (victim && pair.Type.Is(DamageType::Physical))
        victim->TakeDamage(std::max(1, RoundToInt(_leapStrikeScale * float(pair.Value))), _attacker, {pair.Type});
  }
  return !struck.empty();
}
