#include "game/enemies/beasts/zombie/zombie_ai.hpp"

#include "engine/data/types.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/enemies/giants/marble_statue_ai.hpp"

REGISTER_TYPE(ZombieAi);

namespace {
constexpr Name Walking = "Walking";
constexpr Name Idles[]{"Idle1", "Idle2", "Idle3", "Idle4", "Idle10", "Idle12", "Idle14", "Idle16"};
constexpr Name Strafes[]{"Idle14", "Idle14", Walking, Walking, Walking};
constexpr Name DualAttacks[]{"Attack1",  "Attack3",  "Attack4",  "Attack7",  "Attack12", "Attack13", "Attack16",
                             "Attack17", "Attack19", "Attack23", "Attack29", "Attack30", "Attack31"};
constexpr Name ArmedAttacks[]{"Attack23", "Attack29", "Attack30", "Attack31"};
constexpr Name Hits[]{"Hit1", "Hit2", "Hit3", "Hit4",  "Hit5",  "Hit6",
                      "Hit7", "Hit8", "Hit9", "Hit10", "Hit11", "Hit12"};
constexpr float SummonTauntMetres = 10;
}  // namespace

class ZombieAi::State_Battle : public StateOf<ZombieAi, MeleeBattle> {
 public:
  using StateOf::StateOf;

 private:
  float Reach() const override { return Ai()._equipment->IsArmed() ? Ai()._attackRange : Ai()._unarmedAttackRange; }
};

class ZombieAi::State_Attack : public StateOf<ZombieAi, MeleeAttack> {
  StateBase* Act() override {
    if (HasTried()) return To<State_Battle>();
    if (!IsFacingTarget()) return Stay("IdleTurn", SlowFade);

    NpcEquipment& equipment = *Ai()._equipment;
    const bool usesBothArms = equipment.IsDual() || !equipment.IsArmed();
    if (auto blow = Attack(RandomItem(usesBothArms ? AnimationList(DualAttacks) : ArmedAttacks))) {
      Bind(*blow, equipment.RightArm(), {"hit", "Hit", "hit-r"}, {"attack", "attack-r"});
      Bind(*blow, equipment.LeftArm(), {"hit-l"}, {"attack-l"});
    }
    return this;
  }

  void Bind(ITransitionResult& blow, NpcEquipment::Slot& arm, std::initializer_list<Name> hits,
            std::initializer_list<Name> swings) {
    for (Name event : hits) blow.SubscribeForEvent(event, this, [this, &arm] { Strike(arm); });
    if (const Ref<MeleeWeapon> weapon = arm.Model<MeleeWeapon>())
      for (Name event : swings) blow.SubscribeForEvent(event, weapon.Get(), &StartSwing);
  }

  void Strike(const NpcEquipment::Slot& arm) {
    if (const Ref<MeleeWeapon> weapon = arm.Model<MeleeWeapon>())
      HitWith(*Ai()._meleeAttacker, *weapon);
    else
      Ai()._unarmedAttacker->HitColliders();
  }
};

void ZombieAi::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleWalk>(Walking);
  stateMachine.AddState<State_IdleStay>(Idles, State_IdleStay::Pick::OnceForLife);
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>(Walking);
  stateMachine.AddState<State_Battle>(Strafes);
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_LeashReturn>(Walking);
}

void ZombieAi::Describe(Fields& f) {
  EnemyController::Describe(f);
  f("unarmedAttacker", _unarmedAttacker, Fill::Self);
  f("meleeAttacker", _meleeAttacker, Fill::Self);
  f("unarmedAttackRange", _unarmedAttackRange);
  f("poisonedZombieProbability", _poisonedZombieProbability);
  f("poisonedZombieMesh", _poisonedZombieMesh);
  f("skin", _skin);
  f("poisonProjectile", _poisonProjectile);
  f("poisonOrigin", _poisonOrigin);
  f("poisonDamage", _poisonDamage);
  f("bloodSplashProvider", _bloodSplashProvider);
  f("poisonedBlood", _poisonedBlood);
}

void ZombieAi::OnCreated() {
  EnemyController::OnCreated();
  _health->DamageValidation.Add(DamageValidationId::FirstSelf, this, [](DamageValidationEventArgs& hit) {
    if (hit.Owner && (hit.Owner->Find<IBoss>() || hit.Owner->Find<MarbleStatueAI>())) hit.ModifiedDamage *= 2;
  });
  _ai->Appearing.Add(this, &ZombieAi::TauntIfSummoned);
  _ai->Appeared.Add(this, &ZombieAi::TauntIfSummoned);
}

void ZombieAi::TauntIfSummoned() {
  if (_ai->IsSummoned) AI::NotifyNearestEnemiesAttack(Object(), SummonTauntMetres, true);
}

void ZombieAi::OnFirstFrame() {
  EnemyController::OnFirstFrame();
  SetupPoisonedZombieIfNeeded();
}

void ZombieAi::Initialize(const SpawnOverrides& overrides) {
  if (auto* poisoned = overrides.Find("poisoned-zombie")) _overridePoisonedZombie = poisoned->Bool;
  if (auto* scale = overrides.Find("poison-damage-scale"))
    for (DamagePair& pair : _poisonDamage) pair.Value = RoundToInt(float(pair.Value) * scale->Float);
}

void ZombieAi::ReactToHit(const DamageTakenEventArgs& hit) {
  if (_animator->Is("attack")) return;
  if (_animator->IsNot("fatal-hit")) Stagger();
  TurnOnAttacker(hit);
  Alert();
}

void ZombieAi::Stagger() { Flinch(RandomItem(Hits)); }
