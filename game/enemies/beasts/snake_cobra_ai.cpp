/*
 * Drives a cobra that spits while it chases and bites at close range. The chase hands over to
 * battle or to a spit, battle to a bite or back to the chase, and both bite and spit end in the
 * chase, which decides afresh. Spitting and the burst after death share ShootProjectile, which
 * relies on the _venom that OnFirstFrame prepares. The stances in battle are mere filling between
 * attacks.
 */
#include "game/enemies/beasts/snake_cobra_ai.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"
#include "game/combat/projectiles/extensions/proj_ex_explosive.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/mechanics/statuses/enemy_facing_lock.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/services/achievements/achievement_id_data.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(SnakeCobraAI);

namespace {
constexpr Name Glide = "AlertWalk", CobraHit = "GotHit";
constexpr Name CobraIdles[]{"Idle", "Idle", "Idle", "IdleBreak"};
// Repeats serve as weights: Glide and AlertIdle hold two of the seven places each, the other three
// one each.
constexpr Name CobraStances[]{Glide, Glide, "WalkBackward", "AlertIdle", "AlertIdle", "AlertIdleBreak", "Taunt"};
constexpr Name CobraBites[]{"Attack1", "Attack2", "Attack3"};

constexpr RangedFloat SpitPause{0, 7};
constexpr float SpitChance = 0.5f;
constexpr double DeathBurstSeconds = 1;

// It may turn again straight after the last turn, since its target may have stepped behind it again.
void TurnRound(CharacterAnimator& cobra) {
  cobra.Play({.Animation = "Turn180", .LockLayer = true, .TransitionToSelf = true});
}

// A missing killer, or one that is no character, counts as not poisoned.
bool IsPoisonedHero(Ref<SceneObject> killer) {
  const Ref<CharacterBase> character = killer ? killer->Find<CharacterBase>() : nullptr;
  return character && character->IsHero() && character->Implementation(IPoisonable{}).IsActive();
}
}  // namespace

class SnakeCobraAI::State_Alert : public StateOf<SnakeCobraAI, EnemyController::State_Alert> {
  void Enter(StateBase* lastState) override {
    // The rousing animation plays only on the way out of an idle state; a cobra coming from
    // elsewhere is already roused.
    if (As<State_IdleStay>(lastState) || As<State_IdleWalk>(lastState)) Ai()._animator->PlayLocked("CalmToAlert");
  }
};

class SnakeCobraAI::State_Attack : public StateOf<SnakeCobraAI, MeleeAttack> {
  StateBase* Act() override {
    // Leaving through the chase covers both cases: a target still near is handed to battle again,
    // one that has slipped away is followed.
    if (HasStruck() || DistanceToTarget() > Ai()._attackRange) return To<EnemyController::State_Chase>();
    // With the target behind it the cobra turns instead of biting. It stays in this state, so the
    // bite can follow at a later call.
    if (FacingOfTarget() < 0)
      TurnRound(*Ai()._animator);
    else if (auto bite = Attack(RandomItem(CobraBites)))
      bite->SubscribeForEvent("hit", this, &State_Attack::Hit);
    return this;
  }
  void Hit(const AnimationEvent& event) { Strikes::ByIndex(Ai()._meleeAttackers, event); }
};

class SnakeCobraAI::State_Spit : public StateOf<SnakeCobraAI, BattleState>, public IAttackState {
 public:
  // Update starts a spit only while this is null, so without the reset a second visit would just
  // watch the finished one.
  void Enter(StateBase*) override { _spit = nullptr; }

  StateBase* Update() override {
    if (!_spit) Spit();
    if (_spit->ExitSuccess().State() == TaskState::Running) return this;
    return To<EnemyController::State_Chase>();
  }

 private:
  void Spit() {
    _spit = Ai()._animator->PlayLocked("Spit1");
    // If the animation didn't start, there is no turn and no shot. Update still asks for its exit,
    // which leads back to the chase.
    if (!_spit->EntranceSuccess()) return;
    Ai()._ai->RotateToTarget(QuickTurnSeconds);
    // The projectile leaves at the animation's "shot" event, so a spit interrupted before it
    // releases nothing.
    _spit->SubscribeForEvent("shot", this, [this] { Ai().ShootProjectile(); });
  }

  Ptr<ITransitionResult> _spit;
};

class SnakeCobraAI::State_Chase : public StateOf<SnakeCobraAI, EnemyController::State_Chase> {
 public:
  State_Chase() : StateOf(Glide) {}

  void Enter(StateBase* lastState) override {
    // Each chase draws its own pause of 0 to 7 seconds, while _spitTimer lives on from one chase
    // to the next.
    _nextSpitTime = SpitPause.GetRandom();
    EnemyController::State_Chase::Enter(lastState);
  }

 private:
  StateBase* Engage() override {
    // Battle takes precedence: a spit is considered only if the base chase has no state to hand
    // over to.
    if (StateBase* battle = EnemyController::State_Chase::Engage()) return battle;
    SnakeCobraAI& cobra = Ai();
    // The tests stop at the first failure, so ReadyToShoot is asked only when range, permission,
    // clear way and the roll have all agreed.
    const bool spits =
        cobra._canDoRangedAttack && cobra._spitAttackRange.Contains(DistanceToTarget()) && MayAttack() &&
        !IsWalledOff() && Random::Value() < SpitChance &&
        cobra._ai->ReadyToShoot(_spitTimer, _nextSpitTime, cobra._spitProjectilePosition, cobra._spitProjectile);
    return spits ? To<State_Spit>() : nullptr;
  }

  float _nextSpitTime = 0;
  UpdateTimer _spitTimer;
};

class SnakeCobraAI::State_Battle : public StateOf<SnakeCobraAI, TimedBattle> {
 public:
  using StateOf::StateOf;

  void Enter(StateBase* lastState) override {
    TimedBattle::Enter(lastState);
    // Forgets the stance of an earlier battle, so the first call of Fight can pick a new one
    // instead of waiting for it.
    _stance = {};
  }

 private:
  StateBase* Fight(float distance) override {
    // Between bite range and too far neither branch applies, and the cobra merely goes on with its
    // stances.
    if (distance < Ai()._attackRange) {
      if (IsAttackDue()) return To<State_Attack>();
      if (FacingOfTarget() < 0) TurnRound(*Ai()._animator);
    } else if (IsTooFar(distance)) {
      return To<State_Chase>();
    }
    // A stance plays to its end before the next is drawn; picking at each update would restart the
    // animation all the time.
    if (_stance.State() != TaskState::Running) _stance = Ai()._animator->Play(RandomItem(CobraStances))->ExitSuccess();
    return this;
  }

  Task<bool> _stance;
};

// Alert, chase, battle, attack and spit are the cobra's own nested classes; idling and the leash
// return use the inherited ones.
void SnakeCobraAI::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleWalk>(Name("Walk"), _idleWalkRange);
  stateMachine.AddState<State_IdleStay>(CobraIdles);
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>();
  stateMachine.AddState<State_Battle>(_meleeAttackCooldown);
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_Spit>();
  stateMachine.AddState<State_LeashReturn>(Glide);
}

// With a bite range of 2 and a spit range of 4 to 6 this gives 6, or 2 if it can't spit.
float SnakeCobraAI::AttackReach() const {
  return _canDoRangedAttack ? std::max(_attackRange, _spitAttackRange.MaxValue) : _attackRange;
}

void SnakeCobraAI::Describe(Fields& f) {
  EnemyController::Describe(f);
  f("meleeAttackers", _meleeAttackers);
  f("meleeAttackCooldown", _meleeAttackCooldown);
  f("strafeRotationSpeed", _strafeRotationSpeed);
  f("strafeRotationSpeedChase", _strafeRotationSpeedChase);
  f("idleWalkRange", _idleWalkRange);
  f("taunt", _taunt);
  f("poisonedKillAchievement", _poisonedKillAchievement);
  f("canDoRangedAttack", _canDoRangedAttack);
  f("poisonOnDeath", _poisonOnDeath);
  f("spitAttackRange", _spitAttackRange);
  f("spitProjectileShootForce", _spitProjectileShootForce);
  // The death burst uses the projectile as well, so these fields matter even when
  // canDoRangedAttack is off.
  f("spitProjectilePosition", _spitProjectilePosition, Fill::Required);
  f("spitProjectile", _spitProjectile, Fill::Required);
  f("spitProjectileGravity", _spitProjectileGravity);
  f("spitDamage", _spitDamage);
}

void SnakeCobraAI::OnCreated() {
  EnemyController::OnCreated();
  CryAt("taunt", _taunt);
}

void SnakeCobraAI::OnFirstFrame() {
  EnemyController::OnFirstFrame();
  std::vector<DamagePair> lasting = _spitDamage;
  // Patches keep only damage over time, whereas a direct hit applies the full list. The filter
  // works on a copy, so _spitDamage stays whole for OnHit.
  std::erase_if(lasting, [](const DamagePair& pair) { return !pair.Type.IsDamageOverTime(); });
  Scene& scene = *Object().InScene();
  _venom = {.OnHit = ElementalDamages::Add(scene.Create("spitDamages", &Tf()), _spitDamage),
            .InPatches = ElementalDamages::Add(scene.Create("spitDamagesNonImpose", &Tf()), lasting),
            .CreditsOwner = true};
}

void SnakeCobraAI::Steer(Vec3 direction) {
  // Height is left out of the direction. For a level cobra the value runs from 1 for straight
  // ahead over 0 for sideways to -1 for behind.
  _animator->Animator().SetFloat("dot", Dot(Normalized(Flat(direction)), Tf().Forward()));
  TurnIfFlagged(direction, _animator->Is("chase") ? _strafeRotationSpeedChase : _strafeRotationSpeed);
}

Projectile& SnakeCobraAI::ShootProjectile() {
  const Transform& mouth = *_spitProjectilePosition;
  Projectile& spit = Clone(*_spitProjectile, Place::At(mouth.Position(), mouth.Rotation()));
  // Done before the launch, so that the hit handlers are in place at the first contact.
  Envenom(spit, *_ai, _venom);
  spit.GravityScale = _spitProjectileGravity;

  const Ref<SceneObject> target = _targetFinder->Target();
  // From (2, 0, 0) to a target at (5, 0, 4) this is (3, 0, 4), which normalizes to (0.6, 0, 0.8).
  // If the facing lock leaves that alone, a force of 10 launches at (6, 0, 8). Without a target
  // the cobra's forward direction stands in.
  const Vec3 way = target ? target->Tf().Position() - Tf().Position() : Tf().Forward();
  const Vec3 ahead = EnemyFacingLock::InFront(_ai, Normalized(Flat(way)));
  spit.ShootFromHand(ahead * _spitProjectileShootForce.GetRandom(), Tf().Position() + way);
  return spit;
}

void SnakeCobraAI::ReactToHit(const DamageTakenEventArgs& hit) {
  Flinch(CobraHit);
  WakeUp(hit);
}

void SnakeCobraAI::Blocked(DamageValidationEventArgs&) {
  // IgnoreLocked lets the recoil break into an animation that holds the layer locked.
  _animator->Play(
      {.Animation = CobraHit, .LockLayer = true, .CrossFade = 0.1f, .ExitFixedTimeOffset = 0.1f, .IgnoreLocked = true});
}

void SnakeCobraAI::OnDeath(const DamageTakenEventArgs& death) {
  // The achievement field and the provider are both optional. The unlocking is detached, so the
  // death doesn't wait for it.
  if (_poisonedKillAchievement && Facade::AchievementsProvider && IsPoisonedHero(death.Owner))
    Facade::AchievementsProvider->Unlock(_poisonedKillAchievement->ApiId()).Detach();
  EnemyController::OnDeath(death);
  if (_poisonOnDeath) BurstIntoPoison().Detach();
}

Task<> SnakeCobraAI::BurstIntoPoison() {
  constexpr float AboveGround = 0.2f;  // drops that start in the ground would fall through it
  // The wait is tied to this cobra.
  co_await Wait::Seconds(DeathBurstSeconds, this);
  // Borrows the ordinary shot for its venom and gravity, then cancels the flight and sets the
  // projectile just above the ground, facing up, before it explodes. The projectile must carry a
  // ProjEx_Explosive for this.
  Projectile& spit = ShootProjectile();
  spit.Velocity = {};
  spit.Tf().SetPosition(Tf().Position() + Vec3::Up * AboveGround);
  spit.Tf().SetRotation(Quat::FromTo(Vec3::Forward, Vec3::Up));
  spit.Find<ProjEx_Explosive>()->Explode();
}
