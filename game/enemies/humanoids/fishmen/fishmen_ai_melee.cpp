/*
 * Steers a close-range fighter who circles, taunts and strikes with whatever his right hand holds.
 * The battle state plays one short move after another, and the attack state turns him, starts a
 * blow and lingers briefly before battle resumes. Damage comes from the blow's animation events,
 * which call LeapSwing and WeaponHit, the same steps that a leap out of the water uses. Shield and
 * spear are looked up at each choice of animation or reach, so a change of equipment takes effect
 * at the next one.
 */
#include "game/enemies/humanoids/fishmen/fishmen_ai_melee.hpp"

#include "engine/data/types.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/enemies/humanoids/spear_in_hand.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/player/defence/block_tags.hpp"

REGISTER_TYPE(FishmenAI_Melee);

namespace {
// Repeats act as weights for RandomItem: of the seven places, Walk-single fills three, Turn two,
// and WalkBack-single and Dodge one each.
constexpr Name Strafes[]{"Turn", "Turn", "WalkBack-single", "Walk-single", "Walk-single", "Walk-single", "Dodge"};
constexpr Name StrafesShielded[]{"Turn-Shielded", "Turn-Shielded", "WalkBack-single", "Walk-single", "Walk-single",
                                 "Walk-single",   "Dodge"};
constexpr Name Attacks[]{"Attack_2", "Attack_3"}, ArmedAttackSpear[]{"Attack_1", "Attack_3"};
constexpr float TauntChance = 0.1f, AttackTurnSeconds = 2;
}  // namespace

class FishmenAI_Melee::State_Chase : public StateOf<FishmenAI_Melee, EnemyController::State_Chase> {
 public:
  State_Chase() : StateOf(Name()) {}
  StateBase* Update() override {
    _animation = Ai().Locomotion();
    return StateOf::Update();
  }
};

class FishmenAI_Melee::State_Battle : public StateOf<FishmenAI_Melee, MeleeBattle> {
 public:
  State_Battle() : StateOf(Strafes) {}

 private:
  // Drops the move of an earlier visit; if that task were still running, Circle would wait for it
  // instead of choosing a new one.
  void Enter(StateBase* lastState) override {
    StateOf::Enter(lastState);
    _playing = {};
  }
  float Reach() const override { return Ai().HoldsSpear() ? Ai()._attackRangeSpear : Ai()._attackRange; }
  StateBase* Idle(Name) override { return Stay(Ai().Turn()); }

  StateBase* Circle() override {
    // A move plays to its end before the next pick, so the taunt chance of 0.1 counts per move and
    // not per frame.
    if (_playing.State() == TaskState::Running) return this;
    const bool isShielded = Ai()._equipment->IsShielded();
    const Name taunt = isShielded ? Name("Taunt-Shielded") : Name("Taunt");
    const Name move = Random::Value() < TauntChance ? taunt : RandomItem(isShielded ? StrafesShielded : Strafes);
    _playing = Ai()._animator->Play({.Animation = move, .ExitFixedTimeOffset = StepExitOffset})->ExitSuccess();
    return this;
  }

  Task<bool> _playing;
};

// One blow, and a moment of turning while he recovers.
class FishmenAI_Melee::State_Attack : public StateOf<FishmenAI_Melee, MeleeAttack> {
  void Enter(StateBase* lastState) override {
    StateOf::Enter(lastState);
    // Zero already lies in the past, so a blow that fails or is cut short leads back to battle
    // without a pause; RecoverAfter alone sets a later time.
    _recoveredTime = 0;
  }

  StateBase* Act() override {
    FishmenAI_Melee& fighter = Ai();
    if (HasTried()) return Time::Now() >= _recoveredTime ? To<State_Battle>() : Stay(fighter.Turn());
    // Behind a shield he first turns until he faces the target; without one he strikes at once and
    // turns during the blow.
    if (fighter._equipment->IsShielded() && !IsFacingTarget()) return Stay(fighter.Turn());

    Owner()->RotateToTarget(AttackTurnSeconds);
    const Name move = RandomItem(fighter.HoldsSpear() ? ArmedAttackSpear : Attacks);
    if (auto blow = Attack({.Animation = move, .LockLayer = true, .ExitFixedTimeOffset = StepExitOffset}, 0)) {
      for (Name event : {Name("hit"), Name("Hit")})
        blow->SubscribeForEvent(event, &fighter, &FishmenAI_Melee::WeaponHit);
      blow->SubscribeForEvent("attack", &fighter, &FishmenAI_Melee::LeapSwing);
      RecoverAfter(blow).Detach();
    }
    return this;
  }

  Task<> RecoverAfter(Ptr<ITransitionResult> blow) {
    if (co_await blow->ExitSuccess()) _recoveredTime = Time::Now() + StepExitOffset;
  }

  double _recoveredTime = 0;
};

class FishmenAI_Melee::State_LeashReturn : public StateOf<FishmenAI_Melee, EnemyController::State_LeashReturn> {
 public:
  State_LeashReturn() : StateOf(Name()) {}

 private:
  void Move() override { Ai()._animator->Play({.Animation = Ai().Locomotion(), .CrossFade = 0.5f}); }
};

void FishmenAI_Melee::SetUpStates(StateMachine& stateMachine) {
  FishmanController::SetUpStates(stateMachine);
  stateMachine.AddState<State_Chase>();
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_LeashReturn>();
}

void FishmenAI_Melee::Describe(Fields& f) {
  FishmanController::Describe(f);
  f("attackRangeSpear", _attackRangeSpear);
  f("tauntScream", _tauntScream);
  f("tauntHit", _tauntHit);
}

void FishmenAI_Melee::OnCreated() {
  FishmanController::OnCreated();
  _health->DamageTaken.Add(this, [this](const DamageTakenEventArgs& hit) {
    // ReactsTo refuses such kicks, so the cry and the broken block are played here in place of the
    // usual reaction.
    if (!hit.CustomData().Has<KickAttackBlockBreakTag>()) return;
    Cry(_damage);
    _ai->BreakBlockAnimations();
  });
  CryAt("scream", _tauntScream);
  CryAt("taunt", _tauntHit);
}

void FishmenAI_Melee::OnFirstFrame() {
  FishmanController::OnFirstFrame();
  _equipment->Body().EquippedItemChanged.Add(this, &FishmenAI_Melee::BodyArmourChanged);
  // Called once by hand, since armour put on before the subscription raises no event here.
  BodyArmourChanged(_equipment->Body());
}

void FishmenAI_Melee::BodyArmourChanged(IEquipmentSlot& slot) {
  constexpr int FullWeight = 100;
  // Armour flattens the belly to 0; without it each call rolls a new weight, so he may look
  // different after a cuirass has been put on and taken off.
  _equipment->SkinBase()->SetBlend(BellyShape, slot.Data() ? 0 : float(Random::Int(0, FullWeight + 1)));
}

bool FishmenAI_Melee::ReactsTo(const DamageTakenEventArgs& hit) {
  return FishmanController::ReactsTo(hit) && !hit.CustomData().Has<KickAttackBlockBreakTag>();
}

void FishmenAI_Melee::Blocked(DamageValidationEventArgs& args) {
  if (args.CustomData.Has<AttackBlockedWithShieldTag>())
    _ai->BreakBlockAnimations();
  else
    Flinch("Blocked");
}

bool FishmenAI_Melee::HoldsSpear() const { return IsSpearIn(_equipment->RightArm()); }

Name FishmenAI_Melee::Locomotion() const {
  return _equipment->IsShielded() ? Name("Locomotion-Shielded") : Name("Locomotion");
}

Name FishmenAI_Melee::Turn() const { return _equipment->IsShielded() ? Name("Turn-Shielded") : Name("Turn"); }

void FishmenAI_Melee::LeapSwing() {
  if (const Ref<MeleeWeapon> weapon = _equipment->RightArm().Model<MeleeWeapon>()) MeleeAttack::StartSwing(*weapon);
}

void FishmenAI_Melee::WeaponHit() {
  // Three cases: an empty hand hits with the colliders, a melee weapon hits as itself, and an item
  // without a MeleeWeapon model does nothing.
  if (!_equipment->RightArm().Data())  // with an empty right hand he uses his claws
    _attacker->HitColliders();
  else if (const Ref<MeleeWeapon> weapon = _equipment->RightArm().Model<MeleeWeapon>())
    MeleeAttack::HitWith(*_attacker, *weapon);
}
