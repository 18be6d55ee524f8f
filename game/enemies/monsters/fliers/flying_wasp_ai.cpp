/*
 * Moves a wasp by code: Fly picks a point to aim at, turns and moves towards it, and corrects the
 * height. The states mainly choose animations, but Fly reads them too, because it travels only
 * during a chase, a return or a lunge. The lunge is a task that the sting's animation starts and
 * ends, and that Fly checks in each frame. The buzz has two writers for its volume, a steady
 * flicker and a dip after a hit.
 */
#include "game/enemies/monsters/fliers/flying_wasp_ai.hpp"

#include "engine/data/types.hpp"
#include "engine/sound/sound_source.hpp"
#include "engine/tween/tweens.hpp"

REGISTER_TYPE(FlyingWaspAi);

namespace {
constexpr Name WaspHover = "Idle";
constexpr RangedFloat StingPause{0.4f, 1.2f}, BuzzPitch{0.9f, 1.1f}, BuzzFlicker{0.5f, 1};
constexpr float HeightSlack = 0.1f, LeastTurnWay = 0.01f;
constexpr double BuzzOffsetSeconds = 5;
constexpr float DipDownSeconds = 0.1f, DipUpSeconds = 0.2f, DipSeconds = 0.5f, DipShare = 0.5f;
}  // namespace

class FlyingWaspAi::State_AttackMelee : public StateOf<FlyingWaspAi, MeleeAttack> {
  StateBase* Act() override {
    if (HasStruck()) return To<EnemyController::State_Battle>();
    const Ptr<ITransitionResult> sting = Attack({.Animation = "Attack_2", .LockLayer = true, .TransitionToSelf = true});
    if (!sting) return this;
    sting->SubscribeForEvent("hit", this, [this](const AnimationEvent& hit) { Strikes::ById(Ai()._attackers, hit); });
    // The dart lasts from the "attack" event to the end of the sting. The task is taken now and
    // stored at the event, so the wind-up before it doesn't count as lunging.
    sting->SubscribeForEvent("attack", this, [this, end = sting->ExitSuccess()] { Ai()._lunge = end; });
    return this;
  }
};

class FlyingWaspAi::State_Battle : public StateOf<FlyingWaspAi, FlyingMonster::State_Battle> {
 public:
  State_Battle() : StateOf(StingPause) {}

  void Enter(StateBase* lastState) override {
    TimedBattle::Enter(lastState);
    RestartPause();
  }

 private:
  StateBase* Fight(float distance) override {
    if (distance < Ai()._attackRange) return IsAttackDue() ? To<State_AttackMelee>() : Stay(WaspHover);
    return IsTooFar(distance) ? To<State_Chase>() : Stay(WaspHover);
  }
};

class FlyingWaspAi::State_LeashReturn : public StateOf<FlyingWaspAi, FlyingMonster::State_LeashReturn> {
 public:
  using StateOf::StateOf;

  void Enter(StateBase*) override {
    // A lunge that is still running would make Fly go straight ahead instead of home.
    Ai()._lunge = {};
    Ai().Murmur();
  }
};

void FlyingWaspAi::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_LeashReturn>(_attackRange);
  stateMachine.AddState<State_IdleStill>(WaspHover);
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>(Name("Fly"), AnimationData::DefaultCrossFade);
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_AttackMelee>();
}

void FlyingWaspAi::Describe(Fields& f) {
  FlyingMonster::Describe(f);
  f("attackers", _attackers, Fill::Child);
  f("moveSpeed", _moveSpeed);
  f("rotateSpeed", _rotateSpeed);
  f("flyingSfx", _flyingSfx, Fill::Child);
  f("flyingSfxVolume", _flyingSfxVolume);
}

void FlyingWaspAi::OnCreated() {
  FlyingMonster::OnCreated();
  // Aim needs this height when there is no path.
  SetInitialPlace(Tf().Position());
  // Random, so that a swarm doesn't sound like one wasp.
  _flyingSfx->Pitch = BuzzPitch.GetRandom();
  _flyingSfx->SetTime(Random::Value() * std::fmod(_flyingSfx->Clip->Length(), BuzzOffsetSeconds));
  _flyingSfx->Volume = _flyingSfxVolume;
}

// Without a path it aims at its own spot but at the height of its initial place, so a wasp at
// height 3 that started at 2 sinks back to 2. AimFrom replaces that if there is a target.
Vec3 FlyingWaspAi::Aim() const {
  if (IsReturning()) return _ai->Leash().Home();
  const Vec3 here = Tf().Position();
  return AimFrom(NextCorner().value_or(Vec3{here.X, _initialPlace.Y, here.Z}));
}

void FlyingWaspAi::Fly() {
  if (!_mover->Enabled() || _animator->Is("damaged")) return;
  FlickerBuzz();

  const Vec3 aim = Aim();
  const bool travels = IsReturning() || _ai->StateMachine().IsIn<State_Chase>();
  // A lunge follows the body's heading and not the target, so a target that steps aside can be
  // missed.
  const Vec3 direction = IsLunging() ? Tf().Forward() : Normalized(aim - Tf().Position());
  // If the aim is almost straight above or below, the flat part of the direction is too short to
  // give a heading, and it doesn't turn.
  if (travels && Length(Flat(direction)) > LeastTurnWay) TurnTowards(Flat(direction), _rotateSpeed);
  // Tested after the turning, so a wasp that may not move can still turn.
  if (_ai->MovementDeactivator.IsActive()) return;
  if (travels || IsLunging()) _mover->Move(direction * (_moveSpeed * float(Time::Delta())));
  // Left out in a lunge, which would otherwise be bent up or down towards the target's height.
  if (!IsLunging()) HoldHeight(aim.Y);
}

void FlyingWaspAi::HoldHeight(float height) {
  // The step limits the climb to the move speed: at 3 m/s and a frame of 0.02 s, a gap of 0.5 m
  // closes by 0.06 m. Gaps of up to 0.1 m are left alone, which keeps it from trembling around the
  // height.
  const float missing = height - Tf().Position().Y, step = _moveSpeed * float(Time::Delta());
  if (std::abs(missing) > HeightSlack) _mover->Move(Vec3::Up * std::clamp(missing, -step, step));
}

// The volume drifts by at most 1 a second towards a goal drawn anew at each call. While the
// animator is in "damaged", Fly returns before this, which leaves the volume to DipBuzz.
void FlyingWaspAi::FlickerBuzz() {
  const float wanted = BuzzFlicker.GetRandom() * _flyingSfxVolume;
  _flyingSfx->Volume = MoveTowards(_flyingSfx->Volume, wanted, float(Time::Delta()));
}

void FlyingWaspAi::DipBuzz() {
  // With a full volume of 0.5 it falls to 0.25 within 0.1 s, stays there until 0.3 s and is back
  // at 0.5 after 0.5 s. The flat middle needs both Lerp and InverseLerp to clamp.
  auto volumeAt = [this, start = _flyingSfx->Volume](float seconds) {
    const float down = Lerp(start, _flyingSfxVolume * DipShare, seconds / DipDownSeconds);
    _flyingSfx->Volume = Lerp(down, _flyingSfxVolume, InverseLerp(DipSeconds - DipUpSeconds, DipSeconds, seconds));
  };
  // A second hit during a dip replaces it, starting from the volume reached so far; two dips at
  // once would fight over the volume.
  _buzzDip.Kill();
  _buzzDip = Tweens::Value(this, 0.f, DipSeconds, DipSeconds, volumeAt).Ease(Ease::Linear);
}

void FlyingWaspAi::ReactToHit(const DamageTakenEventArgs& hit) {
  DipBuzz();
  FlyingMonster::ReactToHit(hit);
}

void FlyingWaspAi::OnDeath(const DamageTakenEventArgs& death) {
  _flyingSfx->Stop();
  FlyingMonster::OnDeath(death);
}
