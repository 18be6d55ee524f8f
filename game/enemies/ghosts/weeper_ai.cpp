/*
 * Runs a floating ghost that glides to its target and casts at close range. Its states write
 * _destination, and GetAbout turns and drifts it there as far as the animation's flags allow.
 * Animation events start the cast's light and effect; EndCast cuts them off when the attack state
 * is left, at death and in the first frame. IgnoreSteel zeroes physical damage while the ghost
 * isn't vulnerable to it.
 */
#include "game/enemies/ghosts/weeper_ai.hpp"

#include "engine/data/types.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/light.hpp"
#include "engine/tween/tweens.hpp"
#include "game/enemies/controller/enemy_states.hpp"
#include "game/enemies/controller/tools/random_looks.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"

REGISTER_TYPE(WeeperAi);

namespace {
constexpr Name Glide = "Walk", Idle = "Idle";
constexpr Name Idles[]{Idle,        Idle,        Idle,        Idle,       Idle,
                       "IdleBreak", "IdleBreak", "IdleBreak", Glide,      "WalkBackNoLegs",
                       "TurnLeft",  "TurnLeft",  "TurnRight", "TurnRight"};
constexpr float ArrivedMetres = 0.5f, DriftMetresPerSecond = 1;
constexpr float CastLightIntensity = 0.5f, CastLightSeconds = 0.5f;
}  // namespace

class WeeperAi::State_IdleWalk : public StateOf<WeeperAi, EnemyController::State_IdleWalk> {
 public:
  State_IdleWalk() : StateOf(Glide) {}

 private:
  void Enter(StateBase*) override {
    // A random point within _idleWalkRadius of _initialPlace, at that place's height, so that
    // repeated walks don't lead it away.
    const Vec2 offset = Random::InCircle() * Ai()._idleWalkRadius;
    Ai()._destination = Ai()._initialPlace + Vec3{offset.X, 0, offset.Y};
    Ai().Murmur();
  }
  StateBase* Update() override {
    // Drift stops at the same ArrivedMetres; if it stopped farther off, this walk would never end.
    return Distance(Ai().Tf().Position(), Ai()._destination) < ArrivedMetres ? To<State_IdleStay>() : Stay(Glide);
  }
};

class WeeperAi::State_Chase : public StateOf<WeeperAi, EnemyController::State_Chase> {
 public:
  State_Chase() : StateOf(Glide) {}

 private:
  StateBase* Update() override {
    if (!HasValidTarget()) return To<State_Alert>();
    Ai()._destination = Target()->Tf().Position();
    StateBase* battle = Engage();
    return battle ? battle : Stay(Glide);
  }
};

class WeeperAi::State_Battle : public StateOf<WeeperAi, EnemyController::State_Battle> {
 public:
  State_Battle() : StateOf(AnimationList(), 0, 0) {}
  bool CanFightFromHere() const override { return !IsWalledOff(); }

 private:
  StateBase* Update() override {
    if (!HasValidTarget()) return To<State_Alert>();
    Ai()._destination = Target()->Tf().Position();
    const Vec3 place = Ai().Tf().Position();
    if (Distance(place, ClosestTargetPoint()) >= Ai()._attackRange || IsWalledOff()) return To<State_Chase>();
    return MayAttack() ? To<State_Attack>() : Stay(Idle);
  }
};

// _cast tells the phases apart: empty before the cast, running during it, finished after it. One
// stay in this state makes one cast, then State_Battle follows.
class WeeperAi::State_AttackMelee : public StateOf<WeeperAi, State_Attack> {
  void Enter(StateBase*) override { _cast.reset(); }
  // Needed when the cast is broken off before "attack-end", which would otherwise leave the light
  // and the effect on.
  void Exit(StateBase*) override { Ai().EndCast(); }

  StateBase* Update() override {
    // Checked before the target, so this state lets a cast go on even if the target is lost
    // meanwhile.
    if (_cast && _cast->State() == TaskState::Running) return this;
    if (_cast) return To<State_Battle>();
    if (!HasValidTarget()) return To<State_Alert>();
    Ai()._destination = Target()->Tf().Position();
    const Ptr<ITransitionResult> cast = Ai()._animator->PlayLocked("Cast01");
    // If the animation couldn't start, the attack is given up before anything is subscribed to it.
    if (!cast->EntranceSuccess()) {
      Stay(Idle);
      return To<State_Alert>();
    }
    Attack(*cast);
    return this;
  }

  void Attack(ITransitionResult& cast) {
    Owner()->RotateToTarget(QuickTurnSeconds);
    Ai().Cry(Ai()._attack);
    _cast = cast.ExitSuccess();
    cast.SubscribeForEvent("attack-start", &Ai(), [](WeeperAi& weeper) {
      // FadeLight starts from the present intensity, so this makes each cast rise from 0 to 0.5.
      weeper._meleeAttackLight->Intensity = 0;
      weeper.FadeLight(CastLightIntensity);
    });
    cast.SubscribeForEvent("hit", &Ai(), [](WeeperAi& weeper) {
      weeper._meleeAttackVfx->Play();
      weeper._meleeAttacker->HitColliders();
    });
    cast.SubscribeForEvent("attack-end", &Ai(), [](WeeperAi& weeper) {
      weeper.FadeLight(0);
      weeper._meleeAttackVfx->Stop();
    });
  }

  std::optional<Task<bool>> _cast;
};

class WeeperAi::State_LeashReturn : public StateOf<WeeperAi, EnemyController::State_LeashReturn> {
 public:
  State_LeashReturn() : StateOf(Glide, AnimationData::DefaultCrossFade) {}

 private:
  void Move() override {
    // Drift heads for _destination, so the leash's own destination has to be copied there.
    Ai()._destination = Owner()->Leash().Destination();
    StateOf::Move();
  }
};

void WeeperAi::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_LeashReturn>();
  stateMachine.AddState<State_IdleWalk>();
  stateMachine.AddState<State_IdleStay>(Idles);
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>();
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_AttackMelee>();
}

void WeeperAi::Describe(Fields& f) {
  EnemyController::Describe(f);
  DescribeGhost(f);
  f("randomObjects", _randomObjects);
  f("idleWalkRadius", _idleWalkRadius);
  f("rotationSpeed", _rotationSpeed);
  f("meleeAttackVfx", _meleeAttackVfx, Fill::Required);
  f("meleeAttacker", _meleeAttacker, Fill::Self);
  f("meleeAttackLight", _meleeAttackLight, Fill::Required);
}

void WeeperAi::OnCreated() {
  EnemyController::OnCreated();
  // Must come before a hit can ask IsMaterial, which reads _body.
  Haunt(*_ai);
  _health->DamageValidation.Add(DamageValidationId::SecondSelf, this, &WeeperAi::IgnoreSteel);
}

// The physical damage of a blade that also burns or stings has no effect either, and the attacker must see that.
void WeeperAi::IgnoreSteel(DamageValidationEventArgs& hit) {
  // Damage that isn't physical passes untouched, as does physical damage to a ghost that is
  // frozen, petrified, or undead and struck by a sickle.
  if (!IsPhysical(hit.CustomData) || IsVulnerableTo(hit)) return;
  hit.ModifiedDamage = 0;
  // Ticks stay silent, or damage over time would keep repeating the word.
  if (hit.Damager && !AI::IsDamageOverTimeTick(hit.CustomData)) SayWhy(hit.Damager->Tf().Position());
}

void WeeperAi::OnFirstFrame() {
  EnemyController::OnFirstFrame();
  // Until a state picks a destination it has nowhere to go, so Drift leaves it in place.
  _destination = _initialPlace;
  RandomLooks::Accessories(_randomObjects);
  EndCast();
  FollowMatter();
}

void WeeperAi::GetAbout() {
  if (IsMaterial()) return;  // while it is frozen or petrified, its animation's flags stay set
  TurnIfFlagged(_destination - Tf().Position(), _rotationSpeed);
  if (_mover->Enabled()) Drift();
}

void WeeperAi::Drift() {
  const float seconds = float(Time::Delta());
  // This step grows with the rise: 2 metres and a frame of 0.02 s give 0.04 metres, so it slows as
  // it nears the height. The step below keeps to 1 metre a second, 0.02 metres in that frame.
  if (const float rise = _destination.Y - Tf().Position().Y; _animator->Is("move-y") && std::abs(rise) > ArrivedMetres)
    _mover->Move(Vec3::Up * rise * seconds);
  const Vec3 way = _destination - Tf().Position();
  if (_animator->Is("move") && Length(way) > ArrivedMetres && !_ai->MovementDeactivator.IsActive())
    _mover->Move(Normalized(way) * DriftMetresPerSecond * seconds);
}

bool WeeperAi::IsReturning() const { return _ai->StateMachine().IsIn<State_LeashReturn>(); }

void WeeperAi::ReactToHit(const DamageTakenEventArgs& hit) {
  Flinch("GotHit");
  // On its way back to the leash's destination a hit makes it flinch but doesn't wake it up.
  if (!IsReturning()) WakeUp(hit);
}

void WeeperAi::Collapse(const DamageTakenEventArgs& death) {
  EndCast();
  FallAfter(PlayDeath("Death")->WaitForExitTime(0.1f), death).Detach();
}

void WeeperAi::FadeLight(float intensity) {
  // Two fades at once would both write the intensity, so the old one is stopped first. The light
  // is on throughout the fade and goes off at its end if it has faded to 0.
  _lightFade.Kill();
  _meleeAttackLight->SetEnabled(true);
  _lightFade = Tweens::Value(this, _meleeAttackLight->Intensity, intensity, CastLightSeconds, [this](float now) {
                 _meleeAttackLight->Intensity = now;
               }).OnDone(this, [this, intensity] { _meleeAttackLight->SetEnabled(intensity > 0); });
}

void WeeperAi::EndCast() {
  // The fade goes first: left running towards 0.5, it would switch the light on again at its end.
  _lightFade.Kill();
  _meleeAttackLight->SetEnabled(false);
  _meleeAttackVfx->Stop();
}
