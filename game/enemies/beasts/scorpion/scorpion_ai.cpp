/*
 * Gives the scorpion its states, its steering and its answers to damage. Projectile hits are
 * counted during damage validation, and enough of them let HoldClaws raise the claws on a layer of
 * their own. Events of the blocking animation then set _isBlocking, by which BlockingValidation
 * decides whether a hit is cancelled. HoldClaws runs from Steer, so the shield is raised and
 * lowered only while the scorpion is being steered.
 */
#include "game/enemies/beasts/scorpion/scorpion_ai.hpp"

#include "engine/data/types.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/enemies/beasts/scorpion/scorpion_states.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/props/surfaces/footstep_sensor.hpp"

REGISTER_TYPE(ScorpionAi);

namespace {
constexpr Name ScorpionIdles[]{"Idle", "Idle", "Idle", "Idle Break", "Idle Break", "Taunt", "TurnRight", "TurnLeft"};
constexpr double ClawShieldSeconds = 30;
constexpr float ClawShieldFacing = 0.75f;  // about 41 degrees to either side
constexpr Color ClawBlockColor{0.5f, 0.5f, 0.5f, 1};
}  // namespace

void ScorpionAi::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleWalk>(Name("Walk"));
  stateMachine.AddState<State_IdleStay>(ScorpionIdles);
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>(Name("Run"), AnimationData::DefaultCrossFade);
  stateMachine.AddState<State_Battle>();
  // BlockingValidation looks this state up in the machine and uses it directly, so it has to be
  // registered.
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_AttackBite>();
  stateMachine.AddState<State_AttackGrab>();
  stateMachine.AddState<State_LeashReturn>(Name("Run"), AnimationData::DefaultCrossFade);
}

void ScorpionAi::Describe(Fields& f) {
  EnemyController::Describe(f);
  f("attackers", _attackers);
  f("grabAttacker", _grabAttacker, Fill::Required);
  f("grabbedCharacterAnchor", _grabbedCharacterAnchor, Fill::Required);
  f("backTrigger", _backTrigger, Fill::Child);
  f("farAttackRange", _farAttackRange);
  f("strafeRotationSpeed", _strafeRotationSpeed);
  f("renderers", _renderers);
  f("footstepSensor", _footstepSensor);
  f("deactivateOnDeath", _deactivateOnDeath);
  f("jaw", _jaw);
  f("click", _click);
  f("whoosh", _whoosh);
  _tail.Describe(f);
}

void ScorpionAi::OnCreated() {
  EnemyController::OnCreated();
  _mover->SetEnabled(true);
  // Counting at validation, not after damage is dealt, means that arrows stopped by the claws
  // count too.
  _health->DamageValidation.Add(DamageValidationId::FirstSelf, this, [this](DamageValidationEventArgs& args) {
    ObserveHitsFromArrows(args);
    BlockingValidation(args);
  });
  _animator->EventFired.Add(this, [this](const AnimationEvent& event) {
    if (event.Text == "blocking-start") _isBlocking = true;
    if (event.Text == "blocking-end") _isBlocking = false;
  });
  CryAt("jaw", _jaw);
  CryAt("click", _click);
  CryAt("whoosh", _whoosh);
  _tail.SetUp(*_health);
}

void ScorpionAi::OnFirstFrame() {
  EnemyController::OnFirstFrame();
  _tail.RestoreSavedCut();
  RandomLooks::Shapes(_renderers);
}

bool ScorpionAi::CanGrab(CharacterBase& character) const {
  // The scorpion's own body may lie within the volume of its claws, so it has to rule itself out.
  return &character.Object() != &Object() && !_targetFinder->IsIgnored(&character.Object());
}

bool ScorpionAi::IsCharging() const { return _ai->StateMachine().IsIn<State_AttackGrab>(); }

void ScorpionAi::Steer(Vec3 direction) {
  TurnIfFlagged(direction, _strafeRotationSpeed);
  EnemyController::Steer(Flat(direction));
  HoldClaws();
}

void ScorpionAi::HoldClaws() {
  // An animation that is cut short may never reach its "blocking-end" event, so the flag is also
  // dropped here.
  if (_animator->IsNot("blocking")) _isBlocking = false;
  // During the charge State_AttackGrab plays its wide pose on the same layer, and playing anything
  // here would replace it.
  if (IsCharging() || _attackedWithArrowsCount < ArrowHitsStartBlocking) return;
  const bool isOver = Time::Now() - _lastAttackedWithArrowTime > ClawShieldSeconds;
  // The call that finds the time over still goes on to clear the layer. From the next one on, the
  // count of 0 makes the method return early until enough new arrows have hit.
  if (isOver) _attackedWithArrowsCount = 0;
  _animator->Play(!isOver && _animator->Is("can-block") ? Name("ClawsBlocking") : Name("None"), ClawsLayer);
}

void ScorpionAi::ObserveHitsFromArrows(const DamageValidationEventArgs& args) {
  // Only the hit that makes the count exactly 3 sets the time, so later arrows don't prolong the
  // shield: hits at 0, 5 and 8 seconds keep it until 38. The hits may lie any time apart.
  if (IsProjectile(args.Damager) && ++_attackedWithArrowsCount == ArrowHitsStartBlocking)
    _lastAttackedWithArrowTime = Time::Now();
}

bool ScorpionAi::IsStoppedByClaws(const DamageValidationEventArgs& args) const {
  if (!_isBlocking && _animator->IsNot("blocking-state")) return false;
  const Tags& hit = args.CustomData;
  if (!args.Owner || args.ModifiedDamage <= 0) return false;
  if (AI::IsDamageOverTimeTick(hit) || hit.Has<AttackBlockedEventTag>() || !IsPhysical(hit)) return false;
  // Measured to the owner of the attack, so an arrow is judged by where its shooter stands. An
  // owner 30 degrees off the front gives 0.87 and is stopped; one at 45 degrees gives 0.71 and
  // gets through.
  return Dot(Normalized(args.Owner->Tf().Position() - Tf().Position()), Tf().Forward()) >= ClawShieldFacing;
}

void ScorpionAi::BlockingValidation(DamageValidationEventArgs& args) {
  if (!IsStoppedByClaws(args)) return;
  args.ModifiedDamage = 0;
  const Vec3 where = (args.Damager ? args.Damager->Tf() : Tf()).Position();
  DamagePopup::Spawn(where, LocString("Master", "Blocked"), ClawBlockColor);
  // A projectile only loses its damage. A melee blow also breaks off the attacker's animations and
  // sends the scorpion straight into an attack of its own, from afar if it still has its tail.
  // IsStoppedByClaws has already made sure that there is an owner.
  if (IsProjectile(args.Damager)) {
    args.CustomData.Add(ProjectileBlockedEventTag{});
    return;
  }
  args.CustomData.Add(AttackBlockedEventTag{});
  if (const Ref<CharacterBase> attacker = args.Owner->Find<CharacterBase>()) attacker->BreakBlockAnimations();
  StateMachine& machine = _ai->StateMachine();
  machine.GoTo(machine.FindState<State_Attack>()->WithAttackFromFar(HasTail()));
}

bool ScorpionAi::ReactsTo(const DamageTakenEventArgs& hit) {
  TurnOnAttacker(hit);  // even a blow that doesn't hurt wakes it
  // A charge is not broken off by hits, though the turn above has still been made.
  return !IsCharging() && EnemyController::ReactsTo(hit);
}

void ScorpionAi::ReactToHit(const DamageTakenEventArgs& hit) {
  // These tests come before the count goes down, so a hit that causes no flinch uses none up. Once
  // the flinches are spent, a quick series of blows can't hold the scorpion in place.
  if (!IsPhysical(hit.CustomData()) || IsProjectile(hit.Damager) || _animator->Is("attacking") || _maxGetHits < 1)
    return;
  --_maxGetHits;
  Flinch("Got Hit");
}

void ScorpionAi::OnDeath(const DamageTakenEventArgs& death) {
  if (_footstepSensor) _footstepSensor->SetEnabled(false);
  for (auto part : _deactivateOnDeath) part->SetActive(false);
  EnemyController::OnDeath(death);
}
