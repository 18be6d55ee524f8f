// The radiant armour gathers light while no blow gets through to the hero, and spends it to soften the next one.
#include "game/combat/damage/enemy_hit.hpp"
#include "game/mechanics/defence/scale_damage_taken.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_traits.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/swing_guard.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
class UM_Parade_RadiantArmour : public HoplitePower<class RadiantArmour>, public IHeroStatInfo {
 public:
  static constexpr Name TooltipKey = "parade-radiant-armour", PopupKey = "parade-radiant-armour-popup",
                        ReadyKey = "hero-stats-radiant-ready", ChargingKey = "hero-stats-radiant-charging";

  float QuietTime = 5, DamageReduction = 0.5f;

  bool CanStackThisEffects() const override { return true; }
  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey, ReadyKey, ChargingKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, NumberText(QuietTime, "0.#"), Percent(DamageReduction))};
  }
  std::optional<Info> TryGetHeroStatInfo(HeroStat stat, const Player& player) const override;
  void Describe(Fields& f) override {
    f("quietTime", QuietTime);
    f("damageReduction", DamageReduction);
  }
};

class RadiantArmour : public HopliteMechanicTrackerOf<UM_Parade_RadiantArmour> {
 public:
  bool IsCharged() const { return Time::Now() - _lastHitAt >= Data().QuietTime; }

 private:
  void Begin() override {
    Player().Stats().DamageTakenValidation.Add(HandlerPlace::Multiply, this, &RadiantArmour::Soften);
  }

  // An unblocked hit spends the light, which still reduces all hits of the same swing.
  void Soften(DamageValidationEventArgs& hit) {
    if (hit.ModifiedDamage < 1 || !EnemyHit::IsUnblockedEnemyHit(hit, Object())) return;
    const bool isCharged = IsCharged();
    _lastHitAt = Time::Now();
    Player().UniqueMechanics().Cooldowns.Start(&Data(), Data().QuietTime);
    if (!isCharged && !_softened.Contains(hit.Owner)) return;
    _softened.Remember(hit.Owner, true);
    for (int carrier = 0; carrier < Users(); ++carrier) ScaleDamageTaken(hit, 1 - Data().DamageReduction);
    if (isCharged) MechanicWords::TryShowOnHero(Player(), &Data(), Data().PopupKey);
  }

  SwingGuard<bool> _softened;
  double _lastHitAt = -Infinity;
};

std::optional<IHeroStatInfo::Info> UM_Parade_RadiantArmour::TryGetHeroStatInfo(HeroStat stat,
                                                                               const Player& player) const {
  const auto worn = MechanicTracker::FindRunning<RadiantArmour>(player.Object(), this);
  if (stat != HeroStat::DamageTaken || !worn) return std::nullopt;
  return Info{-DamageReduction, worn->IsCharged() ? Text(ReadyKey) : Text(ChargingKey, NumberText(QuietTime, "0.#"))};
}
}  // namespace
REGISTER_TYPE(UM_Parade_RadiantArmour);
