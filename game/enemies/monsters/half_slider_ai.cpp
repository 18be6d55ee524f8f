#include "game/enemies/monsters/half_slider_ai.hpp"

#include "engine/data/types.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/items/equipment/equipment_data.hpp"

REGISTER_TYPE(HalfSliderAi);

namespace {
constexpr Name SliderIdles[]{"turn-left", "turn-right", "HalfSpider_Male_Idle", "HalfSpider_Male_Idle",
                             "HalfSpider_Male_Idle"};
constexpr Name SliderRun = "Run", SliderTurn = "Turn", SliderGuard = "HalfSpider_CombatIdle";
constexpr Name SliderHit = "HalfSpider_Hit";
constexpr Name LegStrike = "HalfSpider_Attack_01", Lunge = "HalfSpider_Attack_02";
constexpr Name BladeStrike = "armed-attack-1", SpearStrike = "armed-attack-spear";

constexpr RangedFloat SliderShieldPause{0, 7};
constexpr double LungeSeconds = 5;
constexpr float LungeChance = 0.15f, LegStrikeChance = 0.3f;
}  // namespace

class HalfSliderAi::State_Attack : public StateOf<HalfSliderAi, MeleeAttack> {
 public:
  State_Attack* AttackFromFar(bool farAttack) {
    _farAttack = farAttack;
    return this;
  }
  void Exit(StateBase*) override { _farAttack = false; }

 private:
  StateBase* Act() override {
    if (HasTried()) return To<EnemyController::State_Battle>();
    if (!_farAttack && !IsFacingTarget()) return Stay(SliderTurn, SlowFade);
    // TransitionToSelf, since it strikes again without a pause, and bare-handed always with the same blow.
    if (auto blow =
            Attack({.Animation = _farAttack ? Lunge : PickStrike(), .LockLayer = true, .TransitionToSelf = true})) {
      blow->SubscribeForEvent("hit", this, &State_Attack::Hit);
      if (const Ref<MeleeWeapon> weapon = Weapon()) blow->SubscribeForEvent("attack", weapon.Get(), &StartSwing);
    }
    return this;
  }

  Name PickStrike() const {
    if (!Ai()._equipment->IsArmed() || Random::Value() < LegStrikeChance) return LegStrike;
    const Ref<Equipment> model = Ai()._equipment->RightArm().Instance();
    return model && model->NameContainsSpear() ? SpearStrike : BladeStrike;
  }

  void Hit(const AnimationEvent& event) {
    const Ref<MeleeAttacker> volume = Strikes::At(Ai()._attackers, event.Integer);
    if (!volume) return;
    if (event.Integer == 0)
      volume->HitColliders();
    else if (const Ref<MeleeWeapon> weapon = Weapon())
      HitWith(*volume, *weapon);
  }

  Ref<MeleeWeapon> Weapon() const { return Ai()._equipment->RightArm().Model<MeleeWeapon>(); }

  bool _farAttack = false;
};

class HalfSliderAi::State_Battle : public StateOf<HalfSliderAi, TimedBattle> {
 public:
  State_Battle() : StateOf(SliderShieldPause) {}

 private:
  StateBase* Fight(float distance) override {
    if (distance < Reach()) {
      const bool strikes = MayAttack() && (!Ai()._equipment->IsShielded() || IsPauseOver());
      return strikes ? To<State_Attack>() : Stay(SliderGuard);
    }
    if (IsTooFar(distance)) return To<State_Chase>();
    if (!IsFacingTarget()) return Stay(SliderTurn, SlowFade);
    return IsLungeDue(distance) ? To<State_Attack>()->AttackFromFar(true) : Stay(SliderGuard);
  }

  float Reach() const {
    const Ref<EquipmentData> weapon = Ai()._equipment->RightArm().Data();
    const bool hasSpear = Ai()._equipment->IsArmed() && weapon && weapon->NameContainsSpear();
    return hasSpear ? Ai()._attackRangeSpear : Ai()._attackRange;
  }

  bool IsLungeDue(float distance) {
    return MayAttack() && _nextFarAttackTimer.IsFired(LungeSeconds) && distance < Ai()._armedFarAttackRange &&
           Random::Value() < LungeChance && Ai()._equipment->IsArmed() && !Ai()._equipment->IsShielded();
  }

  UpdateTimer _nextFarAttackTimer;
};

void HalfSliderAi::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleWalk>(Name("Walk"));
  stateMachine.AddState<State_IdleStay>(SliderIdles);
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>(SliderRun, AnimationData::DefaultCrossFade);
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_LeashReturn>(SliderRun, AnimationData::DefaultCrossFade);
}

void HalfSliderAi::Describe(Fields& f) {
  EnemyController::Describe(f);
  f("attackers", _attackers);
  f("armedFarAttackRange", _armedFarAttackRange);
  f("attackRangeSpear", _attackRangeSpear);
}

void HalfSliderAi::OnCreated() {
  EnemyController::OnCreated();
  _mover->SetEnabled(true);
}

void HalfSliderAi::ReactToHit(const DamageTakenEventArgs& hit) {
  if (!IsPhysical(hit.CustomData()) || _ai->StateMachine().IsIn<State_Attack>() || IsProjectile(hit.Damager)) return;
  Flinch(SliderHit);
  TurnOnAttacker(hit);
  Alert();
}

void HalfSliderAi::Blocked(DamageValidationEventArgs&) { Flinch(SliderHit); }
