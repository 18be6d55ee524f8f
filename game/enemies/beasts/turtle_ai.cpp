/*
 * Sets up a slow monster that shrugs off blows until a counter runs out. The inherited monster
 * states do the moving, and its own attack state only supplies animations, turning and damage.
 * Blows that get past the block lower the counter, and the one that empties it causes the flinch
 * and refills it.
 */
#include "game/enemies/beasts/turtle_ai.hpp"

#include "engine/data/types.hpp"
#include "game/combat/weapons/weapon_data.hpp"

REGISTER_TYPE(TurtleAI);

namespace {
// Five of the eleven entries are Idle, so it stands still a little less than half the time it
// picks.
constexpr Name TurtleIdles[]{"WalkForward", "WalkBack", "WalkLeft", "WalkRight", "TurnLeft", "TurnRight",
                             "Idle",        "Idle",     "Idle",     "Idle",      "Idle"};
constexpr Name TurtleAttacks[]{"WalkAttack", "WalkClawAttack"};
constexpr Name Plod = "Move";
constexpr int CapacityGainedByFlinch = 2;
}  // namespace

class TurtleAI::State_Attack : public StateOf<TurtleAI, MonsterController::State_Attack> {
 public:
  State_Attack() : StateOf(TurtleAttacks) {}

 private:
  StateBase* TurnInPlace() override { return Stay("Turn", SlowFade); }
  void Hit(const AnimationEvent& event) override { Strikes::ByIndex(Ai()._attackers, event); }
};

void TurtleAI::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleWalk>(Plod);
  stateMachine.AddState<State_IdleStay>(TurtleIdles);
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>(Plod);
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_LeashReturn>(Plod);
}

void TurtleAI::Describe(Fields& f) {
  MonsterController::Describe(f);
  f("attackers", _attackers);
  f("additionalColliders", _additionalColliders);
  f("bite", _bite);
  f("hitReactCapacity", _hitReactCapacity);
}

void TurtleAI::OnCreated() {
  MonsterController::OnCreated();
  // The counter starts at 0, so without this the very first blow would make it flinch.
  _currentHitReactCapacity = _hitReactCapacity;
  CryAt("bite", _bite);
}

void TurtleAI::ReactToHit(const DamageTakenEventArgs& hit) {
  // From 5, two light blows and a heavy one leave 1, and the next blow makes it flinch.
  _currentHitReactCapacity -= hit.CustomData().Has(WeaponData::AttackType::Heavy) ? 2 : 1;
  if (_currentHitReactCapacity > 0) return;
  // Refilled to a fixed value, not added to what is left: with a capacity of 5 it is 7 from the
  // first flinch on, even if a heavy blow took the counter from 1 to -1.
  _currentHitReactCapacity = _hitReactCapacity + CapacityGainedByFlinch;
  Flinch("Hit", 0);
  WakeUp(hit);
}

void TurtleAI::Blocked(DamageValidationEventArgs&) {
  // A blocked attack shows the same recoil but leaves the counter alone.
  _animator->Play({.Animation = "Hit", .LockLayer = true, .CrossFade = 0, .IgnoreLocked = true});
}

void TurtleAI::Collapse(const DamageTakenEventArgs& death) {
  MonsterController::Collapse(death);
  for (auto collider : _additionalColliders)
    if (collider) collider->Object().SetActive(false);
}
