/*
 * Runs close combat: the battle states choose between waiting, circling, chasing and striking, and
 * the attack state plays the blows and passes their hits to the weapon. Both battles renew the
 * path to the target before they judge their position, and return to the chase if they can't fight
 * from it. The attack state stays while the task of its current blow runs, then asks for
 * permission again before the next one.
 */
#include "game/enemies/controller/melee_states.hpp"

#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/melee_attacker.hpp"

namespace {
constexpr RangedFloat ShieldedPause{0, 7};
constexpr float SwingSeconds = 1;
}  // namespace

void EnemyController::MeleeBattle::Enter(StateBase* lastState) {
  State_Battle::Enter(lastState);
  // Only the length of the pause is drawn here. The timer isn't reset, so time that has already
  // run counts.
  _nextAttackTime = ShieldedPause.GetRandom();
}

// An enemy that circles doesn't follow its path, so it would never get round a wall, or reach a target that is only a
// point.
bool EnemyController::MeleeBattle::CanFightFromHere() const {
  // Within reach a bent path doesn't matter, but a wall does. With a reach of 2, an enemy at 1.5
  // may fight despite a bend, and one at 5 must chase.
  return (DistanceToTarget() < Reach() || (IsWayStraight() && !IsLedToPlace())) && !IsWalledOff();
}

StateBase* EnemyController::MeleeBattle::Update() {
  if (!HasValidTarget()) return To<State_Alert>();
  HeadForTarget();
  if (!CanFightFromHere()) return To<State_Chase>();

  const float distance = DistanceToTarget();
  if (distance < Reach() && !AwaitsBlow()) {
    // The timer is asked last, because a true answer starts the next pause. Asked before
    // MayAttack(), it could use up a pause without a blow.
    if (!MayAttack() || (BidesItsTime() && !_shieldedAttackTimer.IsFired(_nextAttackTime))) return Idle(TurnInPlace);
    return To<State_Attack>();
  }
  // Lies beyond the distance at which the chase engages, so the two states don't alternate. If
  // that is 3 and MaxValue is 6, an enemy at 5 goes on circling.
  if (distance > Ai()._chaseRange.MaxValue) return To<State_Chase>();
  if (StateBase* lunge = FarAttack(distance)) return lunge;
  return Circle();
}

bool EnemyController::MeleeBattle::BidesItsTime() const { return Ai()._equipment && Ai()._equipment->IsShielded(); }

void EnemyController::TimedBattle::Enter(StateBase* lastState) {
  State_Battle::Enter(lastState);
  _nextAttackTime = NextPause();
}

bool EnemyController::TimedBattle::CanFightFromHere() const {
  return (DistanceToTarget() < Ai()._attackRange || (IsWayStraight() && !IsLedToPlace())) && !IsWalledOff();
}

StateBase* EnemyController::TimedBattle::Update() {
  if (!HasValidTarget()) return To<State_Alert>();
  HeadForTarget();
  return CanFightFromHere() ? Fight(DistanceToTarget()) : To<State_Chase>();
}

void EnemyController::MeleeAttack::Enter(StateBase*) {
  // The state object is used again for later attacks, so a task left from an earlier one must not
  // hold up the first Update().
  _blow = {};
  _hasTried = _hasStruck = false;
}

StateBase* EnemyController::MeleeAttack::Update() {
  if (!HasValidTarget()) return To<State_Chase>();
  HeadForTarget();
  if (_blow.State() == TaskState::Running) return this;
  return MayAttack() ? Act() : To<State_Chase>();  // checked again, since some kinds strike several times
}

Ptr<ITransitionResult> EnemyController::MeleeAttack::Attack(Name animation, float turnSeconds) {
  return Attack({.Animation = animation, .LockLayer = true}, turnSeconds);
}

Ptr<ITransitionResult> EnemyController::MeleeAttack::Attack(const AnimationData& request, float turnSeconds) {
  _hasTried = true;
  const Ptr<ITransitionResult> blow = Ai()._animator->Play(request);
  // A refused blow leaves `_blow` as it was, so if the state stays, Act() is called again at the
  // next Update().
  if (!blow->EntranceSuccess()) return nullptr;
  _hasStruck = true;
  _blow = blow->ExitSuccess();
  Ai().Shout(AttackCry());
  if (turnSeconds > 0) Ai()._ai->RotateToTarget(turnSeconds);
  return blow;
}

void EnemyController::MeleeAttack::HitWith(MeleeAttacker& volume, MeleeWeapon& weapon,
                                           std::optional<LayerMask> layers) {
  auto byWeapon = [&](MeleeAttacker::Colliders found) {
    return weapon.HitColliders(found, WeaponData::AttackType::Light);
  };
  volume.HitColliders({.HitDelegate = byWeapon, .TargetLayers = layers});
}

void EnemyController::MeleeAttack::StartSwing(MeleeWeapon& weapon) {
  weapon.StartAttack(SwingSeconds, WeaponData::AttackType::Light, nullptr, {}, {}, {});
}
