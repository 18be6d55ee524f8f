/*
 * Runs a melee soldier who guards a post, chases and fights, and may march out when gates open.
 * Spawn overrides decide where he starts. From his post he goes through alert and chase into
 * battle, which alternates with single attacks and falls back to alert when the target is lost.
 * The blows are made by AllyMeleeAttack or, on the humans' side, sometimes by a shield bash.
 * Movement animations depend on the weapon in his right hand and are looked up anew whenever they
 * are played.
 */
#include "game/enemies/humanoids/soldiers/soldier_melee.hpp"

#include "engine/data/types.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/combat/weapons/shield.hpp"
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/enemies/humanoids/soldiers/post_states.hpp"
#include "game/masteries/warfare/dual_stance_tables.hpp"
#include "game/world/gates/gates.hpp"

REGISTER_TYPE(Soldier_Melee);

namespace {
constexpr double SallySeconds = 2;  // for the gates to swing open
constexpr float StrafeDamping = 0.2f;
constexpr RangedFloat QuickPause{0, 1}, ArmedPause{0, 3}, StrafeSeconds{0, 3};
// Indexed by the result of SideOf, so the order must match the order of its values.
constexpr Name HitsBySide[]{"Armed-GetHit-F1", "Armed-GetHit-B1", "Armed-GetHit-R1", "Armed-GetHit-L1"};

struct Stance {
  Name Movement, Strafe;
};

// Chooses the pair of animations for walking and strafing. A raised weapon that needs both hands
// gets HandUpTwoHanded, and other raised weapons get HandUp. A weapon that isn't raised gets
// TwoHanded only if it is a light two-handed one. No weapon, or a shield in the right hand, counts
// as Plain.
Stance ArmedStance(Ref<WeaponData> weapon) {
  constexpr Stance Plain{"Movement-Armed", "Movement-Strafe"};
  constexpr Stance HandUp{"Movement-Armed-HandUp", "Movement-Strafe-HandUp"};
  constexpr Stance TwoHanded{"Movement-Armed-TwoHanded", "Movement-Strafe-TwoHanded"};
  constexpr Stance HandUpTwoHanded{"Movement-Armed-HandUp-TwoHanded", "Movement-Strafe-HandUp-TwoHanded"};
  if (!weapon || weapon->IsShield()) return Plain;
  if (weapon->IsUpHand()) return weapon->IsThoHandedOnly() ? HandUpTwoHanded : HandUp;
  return weapon->IsLightTwoHanded() ? TwoHanded : Plain;
}
}  // namespace

class Soldier_Melee::State_Idle : public StateOf<Soldier_Melee, HumanoidController::State_Idle> {
  // Standing is strafing at zero pace. Without damping, the pace drops to zero at once.
  void Stand() override { Ai().Strafe({}, 0); }
};

class Soldier_Melee::State_RelaxedWalk : public StateOf<Soldier_Melee, HumanoidController::State_RelaxedWalk> {
  Name Run() const override { return Ai()._run ? Ai().Movement() : Name(); }
};

class Soldier_Melee::State_Alert : public State_AlertAtPost {
  void Enter(StateBase*) override { Owner()->Animator()->SetLocked(false); }  // an idle break is cut short
};

// Runs after his target, or to Destination if he has none.
class Soldier_Melee::State_Chase : public StateOf<Soldier_Melee, EnemyController::State_Chase> {
 public:
  // The base class gets no run animation, since Update picks one to suit the weapon.
  State_Chase() : StateOf(Name()) {}
  std::optional<Vec3> Destination;

 private:
  void Exit(StateBase*) override { Destination.reset(); }

  StateBase* Update() override {
    if (!HasValidTarget() && !Destination) return To<State_Alert>();
    // A valid target takes precedence over the destination.
    const Vec3 goal = HasValidTarget() ? Target()->Tf().Position() : *Destination;
    HeadFor(goal);
    const bool isNear = Distance(Ai().Tf().Position(), goal) < Ai()._chaseRange.MinValue;
    // A target must also be engaged, while a mere place only has to be near. Arriving at a place
    // goes to battle as well; with no target, that state passes on to alert, which sends him to
    // idle at his new post.
    if (isNear && (!HasValidTarget() || Engage())) return To<EnemyController::State_Battle>();
    Ai().LookTo(goal);
    return Run(Ai().Movement(), AnimationData::DefaultCrossFade);
  }
};

class Soldier_Melee::State_Battle : public StateOf<Soldier_Melee, MeleeBattle> {
 public:
  // No strafe animations are handed over, because Strafe chooses them by weapon.
  State_Battle() : StateOf(AnimationList()) {}

 private:
  void Enter(StateBase*) override {
    const NpcEquipment& equipment = *Ai()._equipment;
    const RangedFloat unshielded = !equipment.IsArmed() || equipment.IsDual() ? QuickPause : ArmedPause;
    // A shield decides first and uses the delay from the data. Otherwise bare hands or two weapons
    // wait 0 to 1 seconds, and a single weapon 0 to 3.
    _nextAttackTime = (equipment.IsShielded() ? Ai()._shieldedAttackDelay : unshielded).GetRandom();
    // Rolled once per entry, so he either blocks or doesn't until he leaves this state. Each
    // return from an attack rolls again.
    _block = Random::Value() < Ai()._shieldedBlockChance;
    UpdateStrafeValues();
  }
  void Exit(StateBase*) override { Ai().DropGuard(); }

  StateBase* Update() override {
    if (!HasValidTarget()) return To<State_Alert>();
    HeadForTarget();
    const float distance = DistanceToTarget();
    const bool isInReach = distance < Reach();
    // The distance forms three zones. With a reach of 1.5 and a maximum of 4, he stands or attacks
    // at 1, strafes at 3 and goes back to the chase at 5. If the reach exceeds the maximum, the
    // reach counts.
    if (!CanFightFromHere() || (!isInReach && distance > Ai()._chaseRange.MaxValue)) return To<State_Chase>();
    if (isInReach && _shieldedAttackTimer.IsFired(_nextAttackTime)) return To<EnemyController::State_Attack>();

    Ai().LookTo(Target()->Tf().Position());
    if (isInReach) {
      StandInBattle();
      return this;
    }
    if (_strafeDirectionTimer.IsFired(_strafeDirectionTime)) UpdateStrafeValues();
    // The damping smooths the jump to a newly drawn pace.
    Ai().Strafe(_pace, StrafeDamping);
    return this;
  }

  float Reach() const override {
    // With an empty right hand the ordinary range applies.
    const Ref<WeaponData> weapon = Ai().RightWeapon();
    return weapon && weapon->IsSpear() ? Ai()._attackRangeSpear : Ai()._attackRange;
  }

  void StandInBattle() {
    Ai().Strafe({}, StrafeDamping);
    if (_block)
      Ai().HoldGuard();
    else
      Ai().DropGuard();
  }

  void UpdateStrafeValues() {
    _strafeDirectionTime = StrafeSeconds.GetRandom();
    _pace = {Random::Value(), Random::Value()};
  }

  bool _block = false;
  Vec2 _pace;
  float _strafeDirectionTime = 0;
  UpdateTimer _strafeDirectionTimer;
};

class Soldier_Melee::State_Attack : public StateOf<Soldier_Melee, MeleeAttack> {
  void Enter(StateBase* lastState) override {
    StateOf::Enter(lastState);
    _exit = false;
  }

  StateBase* Act() override {
    Soldier_Melee& soldier = Ai();
    if (soldier._melee->IsAttacking()) return this;
    // The first call attacks and sets _exit; the next one returns to battle. The check above keeps
    // that from cutting short a running blow. An attack that fails to start isn't repeated here
    // either.
    if (std::exchange(_exit, true)) return To<State_Battle>();
    const bool mayBash = Owner()->Faction() == Faction::Humans;
    // Roll may return no shield, and then the ordinary attack follows. Foes of the humans never
    // roll.
    if (const Ref<Shield> shield = mayBash ? soldier._shieldBash.Roll(*soldier._equipment) : nullptr)
      AttackWithShield(*shield);
    else
      soldier._melee->Attack(Target());
    return this;
  }

  void AttackWithShield(Shield& shield) {
    Soldier_Melee& soldier = Ai();
    const Ptr<ITransitionResult> blow = Attack(soldier._shieldBash.PickAnimation());
    if (!blow) return;
    // Clears the upper body, so that a pose held there doesn't cover the bash.
    soldier._animator->Play({.Layer = UpperBody, .Animation = "None", .CrossFade = 0.02f});
    // The bash doesn't go through _melee, so the hand is noted here; Blocked reads it to choose
    // the recoil.
    soldier._melee->LastHand = WeaponData::Hand::Left;
    soldier._shieldBash.Begin(*blow, shield, *soldier._attacker, soldier._melee->TargetLayers());
  }

  bool _exit = false;
};

void Soldier_Melee::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_Idle>();
  stateMachine.AddState<State_RelaxedWalk>();
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>();
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_Stun>();
}

void Soldier_Melee::GoToInitialState(StateMachine& stateMachine) { stateMachine.GoTo<State_Idle>(); }

void Soldier_Melee::Describe(Fields& f) {
  HumanoidController::Describe(f);
  f("attacker", _attacker, Fill::Self);
  f("attackRangeSpear", _attackRangeSpear);
  f("armedFarAttackRange", _armedFarAttackRange);
  f("unarmedWeapon", _unarmedWeapon);
  f("dualTables", _dualTables);
  f("shieldedAttackDelay", _shieldedAttackDelay);
  f("shieldedBlockChance", _shieldedBlockChance);
  _shieldBash.Describe(f);
}

void Soldier_Melee::OnCreated() {
  _melee = std::make_unique<AllyMeleeAttack>(
      this, AllyMeleeAttack::Setup{.Owner = _ai,
                                   .Attacker = _attacker,
                                   .UnarmedWeapon = _unarmedWeapon,
                                   .DualTables = _dualTables,
                                   .AllyLayers = Layers::Mask({"destructible", "enemy-controller"}),
                                   .Shout = {this, [this] { Cry(_attack); }}});
  HumanoidController::OnCreated();
}

void Soldier_Melee::Initialize(const SpawnOverrides& overrides) {
  // Only the presence of the override counts, not its value.
  _run = overrides.Has("run");
  HumanoidController::Initialize(overrides);
  // If the gates are still closed, he stays where he is and marches out when their state changes.
  // If they are open, or there are none, he is put at the outer post straight away.
  if (const Ref<SceneObject> post = overrides.SceneObjectOf("opened-gates-position")) {
    const Ref<SceneObject> gateway = overrides.SceneObjectOf("gates");
    const Ref<Gates> gates = gateway ? gateway->Find<Gates>() : nullptr;
    if (gates && !gates->State().State)
      gates->State().State.ValueChanged.Add(
          this, [this, post](const ObservablePropertyChangedEventArgs<bool>&) { SallyOut(post).Detach(); });
    else
      PlaceAt(post->Tf().Position());
  }
  // Comes last, so it overrides a placement made above. A later sally still gives him the outer
  // post.
  if (const Ref<SceneObject> start = overrides.SceneObjectOf("initial-position")) PlaceAt(start->Tf().Position());
}

// Post and position change together; if he were only teleported, he would walk back to the old
// post.
void Soldier_Melee::PlaceAt(Vec3 post) {
  SetInitialPlace(post);
  _ai->Teleport(post);
}

Task<> Soldier_Melee::SallyOut(Ref<SceneObject> post) {
  co_await Wait::Seconds(SallySeconds, this);
  // During the wait the post may have disappeared or the soldier may have died.
  if (!post || !_health->IsAlive()) co_return;
  // The post moves before the chase begins, because the destination is taken from it and he has to
  // stay there on arrival.
  SetInitialPlace(post->Tf().Position());
  State_Chase* chase = _ai->StateMachine().GetState<State_Chase>();
  _ai->StateMachine().GoTo(chase);
  chase->Destination = _initialPlace;  // only now, since leaving a chase resets it
}

ADot& Soldier_Melee::Stunable() { return _ai->StateMachine().GetState<State_Stun>()->Stunable(); }
bool Soldier_Melee::IsStunned() const { return _ai->StateMachine().IsIn<State_Stun>(); }
Ref<WeaponData> Soldier_Melee::RightWeapon() const { return _equipment->RightArm().Data().As<WeaponData>(); }

Name Soldier_Melee::Movement() const {
  if (!_equipment->IsArmed()) return IsInBattle() ? Name("Movement-Unarmed") : Name("Movement-Relaxed");
  return _equipment->IsBow() ? Name("Movement-Armed-Bow") : ArmedStance(RightWeapon()).Movement;
}

void Soldier_Melee::Strafe(Vec2 pace, float damping) {
  Animator& animator = _animator->Animator();
  animator.SetFloat("xs", pace.X, damping, float(Time::Delta()));
  animator.SetFloat("ys", pace.Y, damping, float(Time::Delta()));
  _animator->Play(_equipment->IsArmed() ? ArmedStance(RightWeapon()).Strafe : Name("Movement-Strafe-Unarmed"));
}

void Soldier_Melee::EachFrame() {
  // The leader's position becomes the post in each frame. An idle soldier therefore walks after
  // him once he is more than two agent radii behind, and stops within one.
  if (const Ref<SceneObject> leader = _targetFinder->FollowTarget()) SetInitialPlace(leader->Tf().Position());
}

void Soldier_Melee::Blocked(DamageValidationEventArgs&) {
  const Name recoil = _melee->LastHand == WeaponData::Hand::Left ? Name("ParriedLeft") : Name("ParriedRight");
  // IgnoreLocked lets the recoil break into the blow even if its animation is locked.
  _animator->Play({.Animation = recoil, .LockLayer = true, .CrossFade = 0.05f, .IgnoreLocked = true});
}

bool Soldier_Melee::ReactsTo(const DamageTakenEventArgs& hit) {
  // A hit without damage, or a tick of damage over time, causes no reaction.
  return hit.Damage > 0 && !AI::IsDamageOverTimeTick(hit.CustomData());
}

void Soldier_Melee::ReactToHit(const DamageTakenEventArgs& hit) {
  // Waking comes before the checks below, so a hit that causes no flinch still alerts him. During
  // a stun it is left out, so as not to end the stun.
  if (!IsStunned()) WakeUp(hit);
  if (_animator->Is("fatal-hit") || _ai->IgnoresHitReactions()) return;
  // A hit that killed him passes 0.5 instead of 0.1.
  Flinch(HitsBySide[int(SideOf(hit.Owner))], _health->IsAlive() ? 0.1f : 0.5f);
}
