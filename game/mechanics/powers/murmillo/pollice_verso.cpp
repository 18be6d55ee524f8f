// Pollice verso: a heavy press executes an enemy that is nearly beaten. This heals the hero and drops more loot.
#include "game/arena/arena.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/rogue/rogue_hit_tags.hpp"
#include "game/mechanics/follow_up/follow_up_hits.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/attack/player_execution.hpp"
#include "game/player/attack/player_heavy_actions.hpp"
#include "game/player/input/player_target_finder.hpp"

namespace {
class UM_Murmillo_PolliceVerso : public HoplitePower<class PolliceVersoTracker> {
 public:
  static constexpr Name TooltipKey = "murmillo-pollice-verso", CrowdKey = "murmillo-crowd-favourite",
                        PopupKey = "murmillo-pollice-verso-popup";

  float HealthThreshold = 0.25f;  // of the victim's maximum health
  bool ExecuteKillingHeavyHit = true, RequireWoundedTarget = true;
  float MaxDistance = 3;                                     // in metres
  float StabHealthShare = 0.9f;                              // of the health that the victim has left
  float Heal = 0.1f, ArenaHeal = 0.25f, StaminaRestore = 1;  // of the hero's maximum health and stamina
  float GlowEstimateInterval = 0.15f;                        // in seconds

  bool CanStackThisEffects() const override { return true; }
  Name HeroAnimationLabel() const override { return HeroAnimationPreload::Execution; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, CrowdKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(HealthThreshold), Percent(Heal), Percent(StaminaRestore)),
            Line(CrowdKey, Percent(ArenaHeal))};
  }
  void Describe(Fields& f) override {
    f("healthThreshold", HealthThreshold);
    f("executeKillingHeavyHit", ExecuteKillingHeavyHit);
    f("requireWoundedTarget", RequireWoundedTarget);
    f("maxDistance", MaxDistance);
    f("stabHealthShare", StabHealthShare);
    f("heal", Heal);
    f("arenaHeal", ArenaHeal);
    f("staminaRestore", StaminaRestore);
    f("glowEstimateInterval", GlowEstimateInterval);
  }
};

class PolliceVersoTracker : public HopliteMechanicTrackerOf<UM_Murmillo_PolliceVerso> {
 public:
  void OnLateFrame() override {
    if (_execution) _execution->Glow(*this, GlowTarget());
  }

 private:
  struct Blow {
    Ref<MeleeWeapon> Weapon;  // null if it is no melee weapon
    WeaponData::AttackType Type = WeaponData::AttackType::Heavy;
    float DamageScale = 1;
  };
  struct Estimate {
    Ref<CharacterBase> Victim;
    Ref<MeleeWeapon> Weapon;
    int Health = 0;
    friend bool operator==(const Estimate&, const Estimate&) = default;
  };

  void Begin() override {
    _execution = Find<PlayerExecution>();
    if (!_execution) return;
    Player().Attacker().HeavyActions().Moves(HeavyMove::PolliceVerso).Set(this, &PolliceVersoTracker::TryExecute);
    _execution->Finishing.Add(this, &PolliceVersoTracker::OnFinishing);
    Player().RiposteStabbed.Add(this, [this](CharacterBase& target) {
      if (_executed == &target) DropExtraLoot(target);
    });
    Player().Attacker().EnemyKilled.Add(this, &PolliceVersoTracker::OnEnemyKilled);
    OnEnd([this] {
      if (_execution) _execution->Glow(*this, nullptr);
    });
  }

  // Who may die.

  Ref<CharacterBase> CandidateOf(Ref<Health> target) const {
    const bool isUnhurt = target && target->NormalizedValue() >= 1;
    if (isUnhurt && Data().RequireWoundedTarget) return nullptr;
    return _execution->VictimOf(target, Data().MaxDistance);
  }
  bool IsWeak(const Health& target) const { return target.NormalizedValue() <= Data().HealthThreshold; }
  bool Kills(const Blow& blow, CharacterBase& victim) const {
    return Data().ExecuteKillingHeavyHit && blow.Weapon &&
           blow.Weapon->EstimateDamageTo(&victim, blow.Type, blow.DamageScale) >= victim.Health()->Value();
  }

  Ref<CharacterBase> GlowTarget() {
    const Ref<Health> target = Player().TargetFinder().CurrentTarget();
    const Ref<CharacterBase> victim = CandidateOf(target);
    return victim && (IsWeak(*target) || WouldKill(*victim)) ? victim : nullptr;
  }
  bool WouldKill(CharacterBase& victim) {
    const Estimate asked{&victim, Player().Attacker().PeekNextWeapon().Weapon.As<MeleeWeapon>(),
                         victim.Health()->Value()};
    if (asked == _estimated && Time::Now() < _nextEstimateTime) return _estimatedKill;
    _estimated = asked;
    _nextEstimateTime = Time::Now() + Data().GlowEstimateInterval;
    return _estimatedKill = Kills({asked.Weapon}, victim);
  }

  // The execution, and what it brings.

  Ref<CharacterBase> VictimOf(Ref<Health> target, const PlayerAttackStart& start) const {
    const Ref<CharacterBase> victim = CandidateOf(target);
    const Blow blow{start.Weapon.As<MeleeWeapon>(), start.AttackType, start.DamageScale};
    return victim && (IsWeak(*target) || Kills(blow, *victim)) ? victim : nullptr;
  }
  bool TryExecute(PlayerAttackStart& start) {
    const Ref<CharacterBase> victim = VictimOf(Player().TargetFinder().CurrentTarget(), start);
    if (!victim) return false;
    _execution->Finishing.RaiseGuarded(*victim, start);
    start.Cancel();
    Execute(*victim, start.Weapon).Detach();
    return true;
  }
  Task<> Execute(CharacterBase& victim, Ref<Weapon> weapon) {
    _executed = &victim;
    const Finally done{[&] { _executed = nullptr; }};
    co_await _execution->Execute(victim, weapon, Data().StabHealthShare);
  }

  // Any finisher is rewarded if this power could have executed its victim.
  void OnFinishing(CharacterBase& victim, const PlayerAttackStart& start) {
    _condemned = VictimOf(victim.Health(), start);
    _extraLootDropped = false;
  }
  static bool IsByFinisher(const Tags& hit) {
    return FollowUpHits::IsExecution(hit) || hit.Has<BackstabHitTag>() || hit.Has<CoupDeGraceHitTag>();
  }
  void OnEnemyKilled(const EnemyKill& kill) {
    if (!_condemned || _condemned != kill.Enemy || !IsByFinisher(kill.Hit.CustomData())) return;
    _condemned = nullptr;
    DropExtraLoot(*kill.Enemy);
    Player().Health()->HealPercents(Arena::HoldsHero() ? Data().ArenaHeal : Data().Heal);
    Player().Stamina().HealPercents(Data().StaminaRestore);
    MechanicWords::TryShowOnHero(Player(), &Mechanic(), Data().PopupKey);
  }
  void DropExtraLoot(CharacterBase& target) {
    if (std::exchange(_extraLootDropped, true)) return;
    if (const Ref<AI> enemy = As<AI>(&target)) enemy->RollKillLootAgain();
  }

  Ref<PlayerExecution> _execution;
  Ref<CharacterBase> _executed;   // the victim that this power is executing now
  Ref<CharacterBase> _condemned;  // the victim of the last finisher, if its death will be rewarded
  bool _extraLootDropped = false;
  Estimate _estimated;
  double _nextEstimateTime = -Infinity;
  bool _estimatedKill = false;
};
}  // namespace
REGISTER_TYPE(UM_Murmillo_PolliceVerso);
