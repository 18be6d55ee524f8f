/*
 * Runs the skeleton's fight in two states that hand over to each other. In battle it keeps
 * checking the target's weapons and derives a wary or a defensive temper from them, which sets its
 * pauses, its lunges and its way of circling. Parries don't start in the update but in damage
 * validation, and suspend the update while they last. The attack state is entered with an approach
 * that selects the animations, and it returns to battle after one try. Summoned skeletons branch
 * off there to AllyMeleeAttack or a shield bash.
 */
#include "game/enemies/humanoids/skeletons/skeleton_states.hpp"

#include "game/combat/weapons/ranged/ranged_weapon.hpp"
#include "game/combat/weapons/shield.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/enemies/humanoids/spear_in_hand.hpp"

namespace {
constexpr Name Advance = "Walk Forward";
constexpr Name Strafes[]{"IdleTurn", "Walk Right", "Walk Left", Advance};

constexpr Name DualBlows[]{"Armed-Attack-Dual1",     "Armed-Attack-Dual2",     "Armed-Attack-Dual3",
                           "Enemy_Attack_1_OffBeat", "Enemy_Attack_2_OffBeat", "Enemy_Attack_3_1_OffBeat"};
constexpr Name ArmedAttacks[]{"Enemy_Attack_1_OffBeat", "Enemy_Attack_2_OffBeat", "Enemy_Attack_4_All",
                              "Enemy_Attack_3_1_OffBeat"};
constexpr Name ArmedAttackFar[]{"Enemy_Attack_1_Run_OffBeat", "Enemy_Attack_2_Run_OffBeat", "Enemy_Attack_5_OffBeat"};
constexpr Name ArmedAttackIntercept[]{"Enemy_Attack_1_Run_OffBeat", "Enemy_Attack_2_Run_OffBeat"};
constexpr Name ArmedAttackSpear[]{"Enemy_Attack_3_2_OffBeat", "OH_Spear_Attack1"};
constexpr Name SpearLunge[]{"OH_Spear_Attack1"};
// The row is 1 for a spear and 0 for other weapons. The columns must keep the order of Approach:
// Close, Far, Intercept.
constexpr AnimationList WeaponAttacks[2][3]{{ArmedAttacks, ArmedAttackFar, ArmedAttackIntercept},
                                            {ArmedAttackSpear, SpearLunge, SpearLunge}};
constexpr float LungeTurnSeconds = 1;

// How eager the skeleton is. The far attack chance applies to each roll, not to each second: while
// all other conditions hold, Wary lunges about every 5 / 0.15 = 33 seconds on average, and
// Defensive about every 1.5 / 0.6 = 2.5 seconds.
struct Temper {
  float PauseScale;
  double FarAttackRollSeconds;
  float FarAttackChance;
  int LeastStrafeSeconds, MostStrafeSeconds;
};
constexpr Temper Wary{1, 5, 0.15f, 3, 5}, Defensive{0.25f, 1.5, 0.6f, 1, 2};

struct TargetArms {
  bool IsRanged = false, IsMelee = false;
  bool IsAntiSkeleton = false;  // a mace, a great axe or nothing but shields: the skeleton attacks less often
};

// Combines what both active hands hold. Without a target, equipment or a drawn weapon all flags
// stay false, which SizeUpTarget turns into a wary temper.
TargetArms ArmsOf(Ref<SceneObject> target) {
  const Ref<IEquipment> equipment = target ? target->Find<IEquipment>() : nullptr;
  if (!equipment || !equipment->IsArmed()) return {};
  TargetArms arms;
  int shields = 0, others = 0;
  for (const IEquipmentSlot* arm : {equipment->ActiveRightArmSlot(), equipment->ActiveLeftArmSlot()}) {
    const Ref<WeaponData> weapon = arm ? arm->Data().As<WeaponData>() : nullptr;
    if (!weapon) continue;
    const bool isGreat =
        weapon->IsUpHand() && weapon->PrimaryHand() == WeaponData::Hand::Right && !weapon->CanUseInSecondaryHand();
    arms.IsRanged |= bool(arm->Instance().As<RangedWeapon>());
    arms.IsMelee |= bool(arm->Instance().As<MeleeWeapon>());
    arms.IsAntiSkeleton |= isGreat || weapon->IsMace();
    ++(weapon->IsShield() ? shields : others);
  }
  // A lone shield counts as 1 shield and 0 others and sets the flag. A sword with a shield counts
  // 1 and 1, so this rule doesn't apply.
  arms.IsAntiSkeleton |= shields > 0 && others == 0;
  return arms;
}
}  // namespace

SkeletonAi_Melee::State_Battle::State_Battle() : StateOf(Strafes) {}

void SkeletonAi_Melee::State_Battle::Enter(StateBase* lastState) {
  StateOf::Enter(lastState);
  // Must run before the pause is scaled, since the scale depends on _isDefensive.
  SizeUpTarget();
  // A negative interval lets the first Circle choose a movement at once.
  _nextStrafeTime = -1;
  // A pause of 2 seconds stays 2 for a wary skeleton and becomes 0.5 for a defensive one. On the
  // humans' side these are halved again, to 1 and 0.25.
  _nextAttackTime *= (_isDefensive ? Defensive : Wary).PauseScale;
  if (Owner()->Faction() == Faction::Humans) _nextAttackTime /= 2;
  if (Ai()._canParty)
    Ai()._health->DamageValidation.Set(DamageValidationId::Parry, this, &State_Battle::ParryObserving);
}

void SkeletonAi_Melee::State_Battle::Exit(StateBase*) {
  Ai().DropGuard();
  // The handler belongs to this state; left in place, it would go on parrying after the battle is
  // over.
  Ai()._health->DamageValidation.Remove(DamageValidationId::Parry);
}

StateBase* SkeletonAi_Melee::State_Battle::Update() {
  // While a parry plays, the base update must not start an attack or another movement.
  if (_parring) return this;
  SizeUpTarget();
  return StateOf::Update();
}

// Only a skeleton that can parry looks at the target's arms; others see empty arms and stay wary.
// For one that can, a bow means defensive without parrying, a sword defensive with parrying, and a
// mace or bare hands wary with parrying.
void SkeletonAi_Melee::State_Battle::SizeUpTarget() {
  const bool canParry = Ai()._canParty;
  const TargetArms arms = canParry ? ArmsOf(Target()) : TargetArms{};
  _canParryNow = canParry && !arms.IsRanged;
  _isDefensive = arms.IsRanged || (arms.IsMelee && !arms.IsAntiSkeleton);
}

float SkeletonAi_Melee::State_Battle::Reach() const {
  return IsSpearIn(Ai()._equipment->RightArm()) ? Ai()._attackRangeSpear : Ai()._attackRange;
}

// True while the guard is up and the target is in an attack animation, which is when a parry can
// happen. The caller must make sure that there is a target.
bool SkeletonAi_Melee::State_Battle::AwaitsBlow() const {
  if (!_canParryNow || Ai()._animator->IsNot("blocking")) return false;
  const Ref<CharacterAnimator> foe = Target()->FindBelow<CharacterAnimator>();
  return foe && foe->Is("attack");
}

StateBase* SkeletonAi_Melee::State_Battle::FarAttack(float distance) {
  const Temper& temper = _isDefensive ? Defensive : Wary;
  // The order of the conditions matters. The timer stands before the chance, so that the dice are
  // rolled once per interval and not in each frame, and after MayAttack, so that a forbidden
  // attack doesn't use up the interval. An interval that ends while the target is too far away is
  // spent.
  const bool lunges = !Owner()->IsSummoned && MayAttack() && _nextFarAttackTimer.IsFired(temper.FarAttackRollSeconds) &&
                      distance < Ai()._armedFarAttackRange && Random::Value() < temper.FarAttackChance &&
                      !_canParryNow && Ai()._equipment->IsArmed();
  return lunges ? To<State_Attack>()->From(State_Attack::Approach::Far) : nullptr;
}

StateBase* SkeletonAi_Melee::State_Battle::Circle() {
  if (_nextStrafeTimer.IsFired(_nextStrafeTime)) {
    const Temper& temper = _isDefensive ? Defensive : Wary;
    _nextStrafeTime = float(Random::Int(temper.LeastStrafeSeconds, temper.MostStrafeSeconds + 1));
    // A defensive skeleton, or one on the humans' side, just walks forwards; a wary foe picks from
    // all four movements.
    _strafe = _isDefensive || Owner()->Faction() == Faction::Humans ? Advance : RandomItem(Strafes);
  }
  return Idle(_strafe);
}

StateBase* SkeletonAi_Melee::State_Battle::Idle(Name animation) {
  SkeletonAi_Melee& skeleton = Ai();
  Stay(animation);
  // The left-hand parry pose stands in for a shield, and only while the animator reports
  // "block-allowed". Otherwise the ordinary guard is used.
  if (_canParryNow && !skeleton._equipment->IsShielded() && skeleton._animator->Is("block-allowed"))
    skeleton._animator->Play("ParringLeftHand", UpperBody);
  else
    skeleton.HoldGuard();
  if (animation != TurnInPlace) skeleton.EaseTowards(DirectionToTarget(), skeleton._strafeRotationSpeed);
  return this;
}

void SkeletonAi_Melee::State_Battle::ParryObserving(DamageValidationEventArgs& args) {
  // TryParry cancels the damage even if a parry is already under way, so further kinds of damage
  // from the same blow are cancelled without starting a second one.
  const Ref<CharacterBase> attacker = TryParry(args, Ai().Tf(), Ai().HoldsParryGuard());
  if (attacker && !_parring) Parry(attacker).Detach();
}

// _parring is set at once: each kind of damage in one blow is validated by itself, and must not start another parry.
Task<> SkeletonAi_Melee::State_Battle::Parry(Ref<CharacterBase> attacker) {
  _parring = true;
  // Runs however the coroutine ends. If _parring stayed set, Update would return early forever.
  Finally done{[&] { _parring = false; }};
  Ai().DropGuard();
  co_await Wait::NextFrame(this);  // the attacker is still in the middle of dealing his blow
  // Checked again after the wait, because within that frame the attacker may have vanished or the
  // skeleton may have died.
  if (attacker && Ai()._health->IsAlive()) co_await Owner()->Parry(*attacker);
}

StateBase* SkeletonAi_Melee::State_Attack::From(Approach approach) {
  _approach = approach;
  return this;
}

void SkeletonAi_Melee::State_Attack::Enter(StateBase* lastState) {
  StateOf::Enter(lastState);
  _hasActedAsAlly = false;
}

StateBase* SkeletonAi_Melee::State_Attack::Act() {
  if (Ai()._melee->IsAttacking()) return this;
  // _hasActedAsAlly is needed because blows made through _melee bypass this state's own Attack.
  if (HasTried() || _hasActedAsAlly) return To<State_Battle>();
  if (Owner()->IsSummoned) {
    AttackAsAlly();
    return this;
  }

  NpcEquipment& equipment = *Ai()._equipment;
  const bool lunges = equipment.IsArmed() && _approach != Approach::Close;
  // A shield bearer first turns to face its target. This doesn't count as a try, so Act comes back
  // here until the direction is right. Lunges skip it and turn during the blow.
  if (!lunges && equipment.IsShielded() && !IsFacingTarget()) return Stay("Turn", SlowFade);
  if (auto blow = Attack(RandomItem(Moves()), _approach == Approach::Close ? QuickTurnSeconds : LungeTurnSeconds)) {
    // Events without a side in their name belong to the right hand; the left hand answers only to
    // its own.
    Bind(*blow, equipment.RightArm(), {"hit", "Hit", "hit-r"}, {"attack", "attack-right"});
    Bind(*blow, equipment.LeftArm(), {"hit-l"}, {"attack-left"});
  }
  return this;
}

AnimationList SkeletonAi_Melee::State_Attack::Moves() const {
  NpcEquipment& equipment = *Ai()._equipment;
  // Unarmed skeletons use Close whatever was asked for. With a spear and Far, for example, the
  // lookup below reads row 1, column 1, which is SpearLunge.
  const Approach approach = equipment.IsArmed() ? _approach : Approach::Close;
  if (approach == Approach::Close && equipment.IsDual()) return DualBlows;
  return WeaponAttacks[IsSpearIn(equipment.RightArm())][int(approach)];
}

void SkeletonAi_Melee::State_Attack::Bind(ITransitionResult& blow, NpcEquipment::Slot& arm,
                                          std::initializer_list<Name> hits, std::initializer_list<Name> swings) {
  const Ref<MeleeWeapon> weapon = arm.Model<MeleeWeapon>();
  // A hand without a melee weapon, such as an empty one, gets no events.
  if (!weapon) return;
  const Ref<MeleeAttacker> volume = IsSpearIn(arm) ? Ai()._attackerSpear : Ai()._attacker;
  for (Name event : hits)
    blow.SubscribeForEvent(event, weapon.Get(), [volume](MeleeWeapon& held) { HitWith(*volume, held); });
  for (Name event : swings) blow.SubscribeForEvent(event, weapon.Get(), &StartSwing);
}

void SkeletonAi_Melee::State_Attack::AttackAsAlly() {
  SkeletonAi_Melee& skeleton = Ai();
  const ShieldBash& bash = skeleton._shieldBash;
  // Set before the attempt, so that a blow that fails to start leads back to battle instead of
  // being tried again in each update.
  _hasActedAsAlly = true;
  // An interception never becomes a bash; it goes straight to the weapon attack.
  const Ref<Shield> shield = _approach == Approach::Intercept ? nullptr : bash.Roll(*skeleton._equipment);
  if (!shield)
    skeleton._melee->Attack(Target());
  else if (auto blow = Attack(bash.PickAnimation()))
    bash.Begin(*blow, *shield, *skeleton._attacker, std::nullopt);
}
