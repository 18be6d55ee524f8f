/*
 * Sets up a melee skeleton and connects it to the game's events. Its states are registered here,
 * its weapon data goes to AllyMeleeAttack, and in each frame its interception and following
 * helpers get a chance to act. Hits, broken guards and death get the skeleton's own cries and
 * exceptions before or instead of the base reaction. The fight itself runs in State_Battle and
 * State_Attack, and the battle state calls TryParry from here.
 */
#include "game/enemies/humanoids/skeletons/skeleton_ai_melee.hpp"

#include "engine/data/types.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/enemies/humanoids/skeletons/skeleton_states.hpp"
#include "game/masteries/warfare/dual_stance_tables.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/services/achievements/achievement_id_data.hpp"

REGISTER_TYPE(SkeletonAi_Melee);

namespace {
constexpr Name Run = "Running";
// Repeated entries weight an even random pick: "Neutral Idle" holds three of the six places.
constexpr Name Idles[]{"Turn-Right", "Turn-Left", "Mutant Idle", "Neutral Idle", "Neutral Idle", "Neutral Idle"};
// A dot product of 0.5 between unit vectors is an angle of 60 degrees, so a parry covers 60
// degrees to either side of the defender's forward direction.
constexpr float ParryReachMetres = 2, ParryFacingDot = 0.5f;
}  // namespace

// A skeleton that has a leader doesn't stroll away from him.
class SkeletonAi_Melee::State_IdleStay : public StateOf<SkeletonAi_Melee, EnemyController::State_IdleStay> {
 public:
  using StateOf::StateOf;
  void Exit(StateBase*) override { _playing = {}; }

 private:
  StateBase* MoveOn() override { return Ai()._targetFinder->FollowTarget() ? PlayIdle() : StateOf::MoveOn(); }
};

void SkeletonAi_Melee::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleWalk>(Name("Walking"));
  stateMachine.AddState<State_IdleStay>(Idles);
  stateMachine.AddState<Following::State_Follow>(_following);
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>(Run);
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_LeashReturn>(Run);
}

void SkeletonAi_Melee::Describe(Fields& f) {
  HumanoidController::Describe(f);
  f("attacker", _attacker, Fill::Self);
  f("attackerSpear", _attackerSpear, Fill::Self);
  f("attackRangeSpear", _attackRangeSpear);
  f("armedFarAttackRange", _armedFarAttackRange);
  f("unarmedWeapon", _unarmedWeapon);
  f("dualTables", _dualTables);
  f("damage2", _damage2);
  f("projectilesReaction", _projectilesReaction);
  f("canParty", _canParty);
  _following.Describe(f);
  _interception.Describe(f);
  _shieldBash.Describe(f);
}

void SkeletonAi_Melee::OnCreated() {
  // The shout callback captures this and reads _attack when it is called, not here.
  _melee = std::make_unique<AllyMeleeAttack>(this, AllyMeleeAttack::Setup{.Owner = _ai,
                                                                          .Attacker = _attacker,
                                                                          .UnarmedWeapon = _unarmedWeapon,
                                                                          .DualTables = _dualTables,
                                                                          .Shout = {this, [this] { Shout(_attack); }}});
  HumanoidController::OnCreated();
}

void SkeletonAi_Melee::Initialize(const SpawnOverrides& overrides) {
  // An override wins in both directions, so it can also forbid parrying. Without one, the value
  // from Describe stays.
  if (auto* canParry = overrides.Find("can-parry")) _canParty = canParry->Bool;
  _interception.Initialize(overrides);
}

void SkeletonAi_Melee::EachFrame() {
  StateMachine& machine = _ai->StateMachine();
  // From stores the approach in the attack state and returns that same state, so the approach is
  // set before the machine is told to go there. Leaving the state resets it to Close.
  if (_interception.Update(*_ai, _armedFarAttackRange))
    machine.GoTo(machine.GetState<State_Attack>()->From(State_Attack::Approach::Intercept));
  _following.Recall(*_ai);
}

void SkeletonAi_Melee::Shout(Ref<AudioEffect> sound) {
  if (_ai->IsSummoned)
    _voice.Shout(Tf().Position(), sound);
  else
    Cry(sound);
}

Ref<CharacterBase> SkeletonAi_Melee::TryParry(DamageValidationEventArgs& args, const Transform& defender,
                                              bool blocking) {
  if (!blocking || args.CustomData.Has<UnparriableTag>() || !args.Owner) return nullptr;
  const Ref<CharacterBase> attacker = args.Owner->Find<CharacterBase>();
  if (!attacker || !args.Damager || !args.Damager->Find<MeleeWeapon>()) return nullptr;
  const Vec3 way = attacker->Tf().Position() - defender.Position();
  // An attacker 1.5 metres away and 45 degrees off gives a dot product of about 0.71 and is
  // parried. At 70 degrees it is about 0.34, and the blow goes through.
  if (Dot(Normalized(way), defender.Forward()) < ParryFacingDot || Length(way) > ParryReachMetres) return nullptr;
  // Nothing in args changes before this point, so a null result means that the blow is left as it
  // was.
  args.ModifiedDamage = 0;
  args.CustomData.Add(AttackParriedEventTag{});
  return attacker;
}

void SkeletonAi_Melee::Blocked(DamageValidationEventArgs& args) { RecoilFromBlock(args); }

void SkeletonAi_Melee::ReactToHit(const DamageTakenEventArgs& hit) {
  Cry(_damage2);
  WakeUp(hit);
  // A projectile that the skeleton doesn't react to still makes it cry and wake up, but not
  // flinch. The same holds for a hit during "fatal-hit", which a flinch would interrupt.
  if ((!_projectilesReaction && IsProjectile(hit.Damager)) || _animator->Is("fatal-hit")) return;
  if (!_ai->IgnoresHitReactions() && !_ai->HitReactionImmunity.IsActive()) Flinch(HitAnimation(SideOf(hit.Owner)));
}

void SkeletonAi_Melee::ReactToBrokenGuard() {
  Cry(_damage2);
  HumanoidController::ReactToBrokenGuard();
}

void SkeletonAi_Melee::OnDeath(const DamageTakenEventArgs& death) {
  // This has to precede the base call, which would otherwise handle the death with the achievement
  // still set.
  if (_ai->IsSummoned) _killAchievement = nullptr;
  HumanoidController::OnDeath(death);
}
