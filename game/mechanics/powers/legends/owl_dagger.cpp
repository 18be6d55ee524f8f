// The owl dagger: when the hero's life runs low, all his skills are ready again.
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/pool_share.hpp"
#include "game/player/player.hpp"
#include "game/player/skills/player_skill_base.hpp"

namespace {
class UM_OwlDagger_WisdomInNeed : public WeaponPower<class WisdomTracker> {
 public:
  static constexpr Name TooltipKey = "owl-dagger-wisdom-in-need", PopupTextKey = "owl-dagger-wisdom-in-need-popup";

  float HealthThreshold = 0.3f;  // works when he falls below this share of his health
  float Cooldown = 60;

  static bool RestoreSkills(const Player& player) {
    bool hasRestored = false;
    for (const Ref<PlayerSkillBase> skill : player.FindAll<PlayerSkillBase>()) {
      if (!skill->IsRecharging()) continue;
      skill->RestoreCooldown();
      hasRestored = true;
    }
    return hasRestored;
  }

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(HealthThreshold), Number(Cooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("healthThreshold", HealthThreshold);
    f("cooldown", Cooldown);
  }
};

class WisdomTracker : public PairWeaponTrackerOf<UM_OwlDagger_WisdomInNeed> {
  void Begin() override { Player().Health()->ValueChanged.Add(this, &WisdomTracker::OnHealthChanged); }

  void OnHealthChanged(const HealthBase::HpChangedEventArgs& change) {
    const HealthBase& health = *Player().Health();
    if (!IsInHand() || IsCoolingDown() || !health.IsAlive()) return;
    if (!PoolShare::FellBelow(health, change.OldValue, Data().HealthThreshold)) return;
    if (!Data().RestoreSkills(Player())) return;
    StartCooldown(Data().Cooldown);
    TrySayOnHero(UM_OwlDagger_WisdomInNeed::PopupTextKey);
  }
};
}  // namespace
REGISTER_TYPE(UM_OwlDagger_WisdomInNeed);
