// The dagger of lilies: while the hero is nearly unhurt, its attacks cost no stamina.
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
class UM_LiliesDagger_PureLily : public WeaponPower<class LilyTracker> {
 public:
  static constexpr Name TooltipKey = "lilies-pure-lily", PopupTextKey = "lilies-pure-lily-popup";

  float HealthThreshold = 0.8f;  // it works above this share of his health
  float AttackPriceScale = 0;
  float CheckInterval = 0.2f;
  float WordRearmBelow = 0.05f, WordRearmTime = 3;  // the word shows again after a dip this deep, or a pause this long

  bool Holds(const Player& player) const { return player.Health()->NormalizedValue() > HealthThreshold; }
  bool RearmsWord(const Player& player) const {
    return player.Health()->NormalizedValue() <= HealthThreshold - WordRearmBelow;
  }

  bool HasStatePip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(HealthThreshold))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("healthThreshold", HealthThreshold);
    f("attackPriceScale", AttackPriceScale);
    f("checkInterval", CheckInterval);
    f("wordRearmBelow", WordRearmBelow);
    f("wordRearmTime", WordRearmTime);
  }
};

class LilyTracker : public PairWeaponTrackerOf<UM_LiliesDagger_PureLily> {
 public:
  void OnFrame() override {
    if (Time::Now() >= _nextCheck) Refresh();
  }

 private:
  void Begin() override {
    OnEnd([this] { ScalePrice(false); });
    Player().Health()->ValueChanged.Add(this, [this](const HealthBase::HpChangedEventArgs&) { Refresh(); });
    Refresh();
    _hasBegun = true;
  }

  void Refresh() {
    _nextCheck = Time::Now() + Data().CheckInterval;
    const bool holds = IsInHand() && Data().Holds(Player());
    if (!holds && Data().RearmsWord(Player())) _hasDipped = true;
    if (std::exchange(_holds, holds) == holds) return;
    ScalePrice(holds);
    ShowState(holds);
    if (holds)
      Bloom();
    else
      _offSince = Time::Now();
  }

  // Shows the word, unless the power was active from the start, or has paused only briefly and without a deep dip.
  void Bloom() {
    const bool isNews = std::exchange(_hasDipped, false) || Time::Now() - _offSince >= Data().WordRearmTime;
    if (_hasBegun && isNews) TrySayOnHero(UM_LiliesDagger_PureLily::PopupTextKey);
  }

  void ScalePrice(bool holds) const {
    MechanicScaler& prices = Player().Stats().WeaponStaminaPriceScaler(StaminaAction::Attack);
    if (holds)
      prices.Set(&Mechanic(), Data().AttackPriceScale);
    else
      prices.Remove(&Mechanic());
    Player().Attacker().ResetStaminaPrice();
  }

  bool _holds = false, _hasBegun = false, _hasDipped = false;
  double _offSince = -Infinity, _nextCheck = 0;
};
}  // namespace
REGISTER_TYPE(UM_LiliesDagger_PureLily);
