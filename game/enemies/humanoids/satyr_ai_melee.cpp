/*
 * Runs a fighter who circles behind his guard, strikes at close range and now and then lunges from
 * farther off. A lunge reaches State_Attack through From, either by the battle state's timed roll
 * or by the interception checked in each frame; without it the approach is Close. Blows and leaps
 * alike pass through SubscribeStrike, which ties their animation events to the weapon's swing and
 * to Strike, where the hit is dealt by weapon or colliders.
 */
#include "game/enemies/humanoids/satyr_ai_melee.hpp"

#include "engine/data/types.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/enemies/humanoids/spear_in_hand.hpp"
#include "game/player/attack/kick_tags.hpp"

REGISTER_TYPE(SatyrAI_Melee);

namespace {
constexpr Name Run = "Running", Kick = "Kick";
constexpr Name Idles[]{"Turn-Right",   "Turn-Left",    "StartWalk",   "Mutant Idle",
                       "Neutral Idle", "Neutral Idle", "Neutral Idle"};
constexpr Name Strafes[]{"IdleTurn", "Walk Right", "Walk Left", "Walk Forward"};

constexpr Name UnarmedAttacks[]{"Cross Punch", "Uppercut", "Hook Punch"};
constexpr Name ArmedAttacks[]{"Combo", "Attack in Place", "Attack in Place 2", "Attack in Place 3"};
constexpr Name ArmedAttackFar[]{"Combo", "FlipAttack"};
constexpr Name ArmedAttackIntercept[]{"FlipAttack"};
constexpr Name ArmedAttackSpear[]{"Spear-Attack-R1", "Spear-Attack-R2", "Spear-Attack-R4"};
constexpr Name ArmedAttackFarSpear[]{"FlipAttack", "OH_Spear_Attack1"};
constexpr Name ArmedAttackSpearIntercept[]{"OH_Spear_Attack1"};

enum class Approach { Close, Far, Intercept };
// Rows are indexed by HoldsSpear and columns by Approach, so the order of that enum matters: a
// spear on Intercept reads [1][2], which is OH_Spear_Attack1.
constexpr AnimationList WeaponAttacks[2][3]{{ArmedAttacks, ArmedAttackFar, ArmedAttackIntercept},
                                            {ArmedAttackSpear, ArmedAttackFarSpear, ArmedAttackSpearIntercept}};

constexpr double FarAttackRollSeconds = 5;
constexpr float FarAttackChance = 0.15f, KickChance = 0.1f;
constexpr float LungeTurnSeconds = 1;
}  // namespace

class SatyrAI_Melee::State_Attack : public StateOf<SatyrAI_Melee, MeleeAttack> {
 public:
  StateBase* From(Approach approach) {
    _approach = approach;
    return this;
  }
  // The approach holds for one visit; without this reset, a later ordinary attack would still be
  // played as a lunge.
  void Exit(StateBase*) override { _approach = Approach::Close; }

 private:
  StateBase* Act() override {
    if (HasTried()) return To<EnemyController::State_Battle>();
    const NpcEquipment& equipment = *Ai()._equipment;
    // Bare-handed he has no lunging moves, so even a far or intercepting approach uses the punches
    // and may become a kick.
    const bool lunges = equipment.IsArmed() && _approach != Approach::Close;
    if (!lunges && equipment.IsShielded() && !IsFacingTarget()) return Stay("Turn", SlowFade);

    const bool kicks = !lunges && Random::Value() < KickChance;
    const AnimationList moves = equipment.IsArmed() ? WeaponAttacks[Ai().HoldsSpear()][int(_approach)] : UnarmedAttacks;
    const float turnSeconds = _approach == Approach::Close ? QuickTurnSeconds : LungeTurnSeconds;
    if (auto blow = Attack(kicks ? Kick : RandomItem(moves), turnSeconds))
      Ai().SubscribeStrike(*blow, kicks ? Any(Make<KickAttackTag>(Ai().Tf().Forward())) : nullptr);
    return this;
  }

  Approach _approach = Approach::Close;
};

class SatyrAI_Melee::State_Battle : public StateOf<SatyrAI_Melee, MeleeBattle> {
 public:
  using StateOf::StateOf;
  // The guard sits on its own animator layer and would otherwise stay raised over the attack.
  void Exit(StateBase*) override { Ai().DropGuard(); }

 private:
  float Reach() const override { return Ai().HoldsSpear() ? Ai()._attackRangeSpear : Ai()._attackRange; }

  StateBase* FarAttack(float distance) override {
    const NpcEquipment& equipment = *Ai()._equipment;
    // The random roll comes after the timer, so the chance of 0.15 applies to each firing and not
    // to each frame; a firing every 5 seconds gives a lunge about once in 33 seconds while the
    // rest holds.
    const bool lunges = MayAttack() && _nextFarAttackTimer.IsFired(FarAttackRollSeconds) &&
                        distance < Ai()._armedFarAttackRange && Random::Value() < FarAttackChance &&
                        equipment.IsArmed() && !equipment.IsShielded();
    return lunges ? To<State_Attack>()->From(Approach::Far) : nullptr;
  }

  StateBase* Idle(Name animation) override {
    Stay(animation);
    // Repeated in each idle step, so that the shield goes down whenever the current animation
    // forbids blocking.
    Ai().HoldGuard();
    if (animation != TurnInPlace) Ai().EaseTowards(DirectionToTarget(), Ai()._strafeRotationSpeed);
    return this;
  }

  UpdateTimer _nextFarAttackTimer;
};

void SatyrAI_Melee::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleWalk>(Name("Walking"));
  stateMachine.AddState<State_IdleStay>(Idles);
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>(Run);
  stateMachine.AddState<State_Battle>(Strafes);
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_LeashReturn>(Run);
}

void SatyrAI_Melee::Describe(Fields& f) {
  HumanoidController::Describe(f);
  f("attacker", _attacker, Fill::Self);
  f("damageFromAttacker", _damageFromAttacker);
  f("attackRangeSpear", _attackRangeSpear);
  f("armedFarAttackRange", _armedFarAttackRange);
  _interception.Describe(f);
}

void SatyrAI_Melee::Initialize(const SpawnOverrides& overrides) {
  HumanoidController::Initialize(overrides);
  if (overrides.Has("tutorial")) {
    // The flag goes with MakeHarmless: it sends weapon hits through the attacker's colliders,
    // whose damage is set there to 2, instead of through the weapon.
    _damageFromAttacker = true;
    MakeHarmless(*_attacker);
  }
  _interception.Initialize(overrides);
}

void SatyrAI_Melee::EachFrame() {
  StateMachine& machine = _ai->StateMachine();
  // Asked in every frame even when no lunge is due, because the call also notices that the target
  // is gone and allows the next lunge.
  if (_interception.Update(*_ai, _armedFarAttackRange))
    machine.GoTo(machine.GetState<State_Attack>()->From(Approach::Intercept));
}

void SatyrAI_Melee::Blocked(DamageValidationEventArgs& args) { RecoilFromBlock(args); }

bool SatyrAI_Melee::HoldsSpear() const { return IsSpearIn(_equipment->RightArm()); }

void SatyrAI_Melee::SubscribeStrike(ITransitionResult& blow, Any kickTag) {
  // The tag is captured by value, as the events fire after this call has returned.
  for (Name event : {Name("hit"), Name("Hit")})
    blow.SubscribeForEvent(event, this, [this, kickTag] { Strike(!_damageFromAttacker, kickTag); });
  blow.SubscribeForEvent("unarmed-hit", this, [this, kickTag] { Strike(false, kickTag); });
  // The swing is bound to the weapon held now, whereas Strike looks into the hand again when the
  // hit event fires.
  if (const Ref<MeleeWeapon> weapon = _equipment->RightArm().Model<MeleeWeapon>())
    blow.SubscribeForEvent("attack", weapon.Get(), &MeleeAttack::StartSwing);
}

void SatyrAI_Melee::Strike(bool withWeapon, const Any& kickTag) {
  if (!withWeapon || !_equipment->RightArm().Data())  // with an empty right hand he uses his fists
    _attacker->HitColliders({.CustomData = kickTag});
  else if (const Ref<MeleeWeapon> weapon = _equipment->RightArm().Model<MeleeWeapon>())
    MeleeAttack::HitWith(*_attacker, *weapon);
}

void SatyrAI_Melee::PlayLeapReady() {
  _animator->Play({.Animation = "ShelfLeap-Ready", .CrossFade = 0.25f, .IgnoreLocked = true});
}

void SatyrAI_Melee::PlayLeapStandUp() {
  _animator->Play({.Animation = "Neutral Idle", .CrossFade = 0.4f, .IgnoreLocked = true});
  Cry(_attack);
}

void SatyrAI_Melee::PlayLeapTakeOff(float airSeconds) {
  PlayLeap("ShelfLeap-Mace-Charge", "ShelfLeap-Spear-Charge", 0.1f);
  Cry(_attack);
  // The turn is given the whole flight, so he faces the target about when he lands.
  _ai->RotateToTarget(airSeconds);
}

Task<bool> SatyrAI_Melee::PlayLeapLanding() {
  return PlayLeap("ShelfLeap-Mace-Land", "ShelfLeap-Spear-Land", 0.05f)->ExitSuccess();
}

Ptr<ITransitionResult> SatyrAI_Melee::PlayLeap(Name withMace, Name withSpear, float crossFade) {
  // Locks the layer against other animations but ignores a lock itself, so the landing can take
  // over from a take-off that still holds it.
  const Ptr<ITransitionResult> leap = _animator->Play({.Animation = HoldsSpear() ? withSpear : withMace,
                                                       .LockLayer = true,
                                                       .CrossFade = crossFade,
                                                       .IgnoreLocked = true});
  SubscribeStrike(*leap);
  return leap;
}
