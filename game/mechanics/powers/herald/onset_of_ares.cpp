// The winged herald: a heavy attack deals more damage to unhurt enemies that come at the hero.
#include "game/core/collection_extensions.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/masteries/moves/defence/player_deadly_riposte.hpp"
#include "game/masteries/rogue/rogue_hit_tags.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/with_damage_scale.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_WingedHerald_OnsetOfAres : public WithDamageScale<WeaponPower<class OnsetTracker, PairWeaponDamageBonus>> {
 public:
  static constexpr Name TooltipKey = "wingedherald-onset-of-ares", PopupTextKey = "wingedherald-onset-of-ares-popup";
  UM_WingedHerald_OnsetOfAres() : WithDamageScale(1.5f) {}

  static bool IsFresh(const Player& player, Ref<AI> enemy) {
    const auto finder = EnemyClass::IsEnemy(enemy) ? enemy->TargetFinder() : nullptr;
    return finder && finder->Hunts(&player.Object()) && enemy->Health()->Value() >= enemy->Health()->MaxValue();
  }
  static bool HasItsOwnMultiplier(const Tags& hit) {
    return hit.Has<BackstabHitTag>() || hit.Has<CounterStrikeHitTag>();
  }

  bool OwnWeaponOnly() const override { return false; }
  bool Applies(PairWeaponTracker& tracker, AI& enemy) const override;
  bool AppliesTo(const DamageBonusHit& hit) const override {
    return hit.Weapon() && !HasItsOwnMultiplier(hit.Args.CustomData) && Applies(hit.Tracker, hit.Enemy);
  }
  bool Qualifies(PairWeaponTracker& tracker, AI& enemy) const override { return IsFresh(tracker.Player(), &enemy); }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Times(_damageScale))}; }
};

class OnsetTracker : public DamageBonusTrackerOf<UM_WingedHerald_OnsetOfAres> {
 public:
  // True for the whole attack, even after its first hit has hurt the enemy.
  bool WasFreshAtThePress(AI& enemy) const { return _heavy && PlayingAttack() == _heavy && Contains(_fresh, &enemy); }

 private:
  void Begin() override {
    DamageBonusTrackerOf::Begin();
    Player().Attacker().AttackPlayed.Add(this, &OnsetTracker::OnAttackPlayed);
  }
  void OnAttackPlayed(PlayerAttackStart& start) {
    _fresh.clear();
    _heavy = start.Kind == PlayerAttackKind::Heavy ? &start : nullptr;
    if (!_heavy) return;
    for (const Ref<AI> enemy : AI::Instances())
      if (Data().IsFresh(Player(), enemy)) _fresh.push_back(enemy);
  }

  std::vector<Ref<AI>> _fresh;
  Ptr<PlayerAttackStart> _heavy;
};

bool UM_WingedHerald_OnsetOfAres::Applies(PairWeaponTracker& tracker, AI& enemy) const {
  const auto* onset = As<OnsetTracker>(&tracker);
  return onset && onset->WasFreshAtThePress(enemy);
}
}  // namespace
REGISTER_TYPE(UM_WingedHerald_OnsetOfAres);
