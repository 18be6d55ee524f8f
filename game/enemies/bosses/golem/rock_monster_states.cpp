// How the golem lies, rises, walks and strikes.
#include "engine/camera/impulse.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "engine/particles/particle_system.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/bosses/golem/rock_monster_ai.hpp"
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/controller/tools/attack_marks.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/world/mechanisms/laser_weapon.hpp"

struct RockMonsterAI::HeavyAttackTag : Shared, IHeavyStrike {};

namespace {
constexpr Name GolemWalk = "Walk";
constexpr Name GolemIdles[]{"IdleBreak", "LookLeft", "LookRight", "Idle", "Idle", "Idle", "Idle", "Idle"};
constexpr Name Punch = "Attack01a", Backhand = "Attack01b", GroundBlow = "Attack02";
constexpr Name GolemFists[]{Punch, Punch, Backhand, Backhand, GroundBlow};
constexpr SourceKey Rubble = "rubble", Awake = "awake";
}  // namespace

class RockMonsterAI::State_IdleRubble : public StateOf<RockMonsterAI, AIStateBase>, public IDormantState {
  void Enter(StateBase*) override {
    SetLayer(Layers::Index("Default"));
    Owner()->MoverDisabler.Activate(Rubble);
  }

  StateBase* Update() override { return Stay("RubblePose"); }

  // It rises. From now on it is never parked, however far away the hero is.
  void Exit(StateBase*) override {
    SetLayer(Faction::Monsters.AllyLayer());
    Ai()._animator->PlayLocked("RubbleToIdle");
    Ai().Cry(Ai()._assembling);
    for (const auto part : Ai()._targetColliders) {
      part->SetEnabled(true);
      part->Object().SetLayer(Faction::Monsters.AllyControllerLayer());
    }
    Owner()->MoverDisabler.TryDeactivate(Rubble);
    Owner()->DistanceCheckerDisabler.Activate(Awake);
  }

  void SetLayer(int layer) const {
    for (const auto part : Owner()->Colliders())
      if (part) part->Object().SetLayer(layer);
  }
};

bool RockMonsterAI::IsRubble() const { return _ai->StateMachine().IsIn<State_IdleRubble>(); }

class RockMonsterAI::State_IdleStay : public EnemyController::State_IdleStay {
 public:
  State_IdleStay() : EnemyController::State_IdleStay(GolemIdles) {}

 private:
  StateBase* MoveOn() override { return PlayIdle(); }
};

class RockMonsterAI::State_ReturnToInitialPosition : public StateOf<RockMonsterAI, BattleState> {
  void Enter(StateBase*) override { Ai().Murmur(); }

  StateBase* Update() override {
    HeadFor(Ai()._initialPlace);
    const float arrival = Ai()._agent->StoppingDistance + 1;
    if (Distance(Ai().Tf().Position(), Ai()._initialPlace) < arrival) return To<State_IdleStay>();
    return Stay(GolemWalk);
  }

  void Exit(StateBase*) override { Ai()._animator->SetLocked(false); }
};

// Strikes at most once each time it is entered. A blow that has begun is finished, whatever becomes of the target.
class RockMonsterAI::Attack : public StateOf<RockMonsterAI, BattleState>, public IAttackState {
 protected:
  virtual Name Choose() = 0;  // empty if there is nobody to strike within reach
  virtual void Begin(ITransitionResult& attack, Name animation) = 0;

  void Exit(StateBase*) override {}
  Ptr<HeavyAttackTag> _customAttackData = Make<HeavyAttackTag>();

 private:
  void Enter(StateBase*) override {
    _playing = {};
    _hasBegun = false;
  }

  StateBase* Update() override {
    if (_playing.State() == TaskState::Running) return this;
    const Name animation = _hasBegun ? Name() : Choose();
    if (!animation) return To<EnemyController::State_Chase>();
    const Ptr<ITransitionResult> attack =
        Ai()._animator->Play({.Animation = animation, .LockLayer = true, .TransitionToSelf = true});
    if (!attack->EntranceSuccess()) return To<State_Alert>();
    _hasBegun = true;
    _playing = attack->WaitForExit();
    Ai().Cry(Ai()._attack);
    Begin(*attack, animation);
    return this;
  }

  Task<bool> _playing;
  bool _hasBegun = false;
};

class RockMonsterAI::State_AttackMelee : public Attack {
  Name Choose() override {
    if (!HasValidTarget()) return {};
    HeadForTarget();
    const bool reaches = Distance(Ai().Tf().Position(), ClosestTargetPoint()) <= Ai()._attackRange;
    return reaches ? RandomItem(GolemFists) : Name();
  }

  void Begin(ITransitionResult& attack, Name animation) override {
    constexpr double WarningSeconds = 5;
    if (animation == GroundBlow && Ai()._hit3) {
      Vec3 below = Ai()._hit3->Tf().Position();
      below.Y = Ai().Tf().Position().Y;
      AttackMarks::Warn(AttackMarks::Of::Bosses, Ai()._hit2ShockwaveVfxPrefab, below, WarningSeconds);
    }
    attack.SubscribeForEvent("hit", this, [this](const AnimationEvent& event) { Hit(event.Integer); });
  }

  void Hit(int fist) {
    constexpr float GroundShake = 0.5f, FistShake = 0.3f;
    const Ref<MeleeAttacker> fists[]{Ai()._hit1, Ai()._hit2, Ai()._hit3};
    if (fist < 1 || fist > 3) return;
    if (const auto attacker = fists[fist - 1]) attacker->HitColliders({.CustomData = _customAttackData});
    if (fist == 2) {
      Ai()._impulse->Fire(GroundShake);
      Ai().Cry(Ai()._hit2Sfx);
      Ai()._hit2Vfx->Play();
    } else if (fist == 3) {
      Ai()._impulse->Fire(FistShake);
      Ai()._hit3Vfx->Play();
    }
  }
};

class RockMonsterAI::State_AttackJump : public Attack {
  Name Choose() override { return "Jump"; }

  void Begin(ITransitionResult& attack, Name) override {
    constexpr double WarningSeconds = 8;
    AttackMarks::Warn(AttackMarks::Of::Bosses, Ai()._jumpVfxPrefab, Ai().Tf().Position(), WarningSeconds);
    attack.SubscribeForEvent("hit", this, &State_AttackJump::Land);
  }

  void Land() {
    if (Ai()._landedHit) Ai()._landedHit->HitColliders({.CustomData = _customAttackData});
    Ai()._impulse->Fire();
    Ai().Cry(Ai()._hit2Sfx);
    if (Ai()._landedVfx) Ai()._landedVfx->Play();
  }
};

class RockMonsterAI::State_AttackLaser : public Attack {
  Name Choose() override { return "Magic"; }

  void Begin(ITransitionResult& attack, Name) override {
    attack.SubscribeForEvent("laser-start", this, [this] { SetLaser(true); });
    attack.SubscribeForEvent("laser-end", this, [this] { SetLaser(false); });
  }

  void Exit(StateBase*) override { SetLaser(false); }
  void SetLaser(bool isOn) const { Ai()._laser->Object().SetActive(isOn); }
};

// Between attacks it comes back here. It punches a target in front of it, or leaps if the target is beside or behind it
// and this state has lasted for 5 s. Badly hurt, it uses the beam from middle range.
class RockMonsterAI::State_Chase : public StateOf<RockMonsterAI, EnemyController::State_Chase> {
 public:
  using StateOf::StateOf;

 private:
  void Enter(StateBase* lastState) override {
    StateOf::Enter(lastState);
    _chaseStartAt = Time::Now();
  }

  StateBase* Engage() override {
    constexpr float BeamBelow = 0.5f, BeamChance = 0.3f, BeamFacing = 0.75f, FistFacing = 0.8f;
    constexpr double SecondsBeforeLeap = 5;
    const float gap = Distance(Ai().Tf().Position(), ClosestTargetPoint()), facing = FacingOfTarget();
    if (gap > Ai()._attackRange && gap < Ai()._laserRange && Ai()._health->NormalizedValue() < BeamBelow)
      if (Random::Value() < BeamChance && facing > BeamFacing) return To<State_AttackLaser>();
    if (gap >= Ai()._attackRange) return nullptr;
    if (facing > FistFacing) return To<State_AttackMelee>();
    return Time::Now() > _chaseStartAt + SecondsBeforeLeap ? To<State_AttackJump>() : nullptr;
  }

  double _chaseStartAt = 0;
};

void RockMonsterAI::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleRubble>();
  stateMachine.AddState<State_ReturnToInitialPosition>();
  stateMachine.AddState<State_IdleStay>();
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>(GolemWalk, AnimationData::DefaultCrossFade);
  stateMachine.AddState<State_AttackMelee>();
  stateMachine.AddState<State_AttackLaser>();
  stateMachine.AddState<State_AttackJump>();
}

void RockMonsterAI::GoToInitialState(StateMachine& stateMachine) { stateMachine.GoTo<State_IdleRubble>(); }

Task<> RockMonsterAI::StandUp() {
  co_await Wait::Seconds(0.5f, this);
  if (IsRubble()) _ai->StateMachine().GoTo<State_IdleStay>();  // otherwise somebody has woken it already
}

void RockMonsterAI::EachFrame() {
  const bool strayed = Distance(Tf().Position(), _initialPlace) > _maxRangeFromInitialPoint;
  if (strayed && !_ai->StateMachine().IsIn<State_ReturnToInitialPosition>())
    _ai->StateMachine().GoTo<State_ReturnToInitialPosition>();
}
