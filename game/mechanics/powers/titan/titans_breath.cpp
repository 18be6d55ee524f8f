// Titan's Breath: when the hero would become exhausted, he catches a second wind instead.
#include "game/combat/health/stamina.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/player.hpp"

namespace {
// Holds the tuning and works out the stamina level to restore; TitansBreathTracker decides when
// that happens.
class UM_BoundZazar_TitansBreath : public WeaponPower<class TitansBreathTracker> {
 public:
  static constexpr Name TooltipKey = "boundtitan-titans-breath", PopupTextKey = "boundtitan-titans-breath-popup";

  float Cooldown = 20;
  float RestoredShare = 0.5f;  // of the stamina that he can use
  Color PopupColor{1, 0.6f, 0.2f, 1};
  AssetRef<AudioEffect> BreathSfx;

  // This is a level to reach, not an amount to add. Of 100 stamina with 20 locked, 80 can be used,
  // and a share of 0.5 gives 40.
  static int RestoredValue(const HealthBase& stamina, float share) {
    return RoundToInt(float(stamina.MaxValue() - stamina.LockedMaxValue()) * share);
  }

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Number(Cooldown))}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("cooldown", Cooldown);
    f("restoredShare", RestoredShare);
    f("popupColor", PopupColor);
    f("breathSfx", BreathSfx);
  }
};

class TitansBreathTracker : public PairWeaponTrackerOf<UM_BoundZazar_TitansBreath> {
  void Begin() override { Player().Exhaustion().Vetoes.Add(this, &TitansBreathTracker::Refuse); }

  // Asked when exhaustion is about to set in: true prevents it, false lets it happen. A dead hero
  // or a running cooldown leaves exhaustion alone, with no other effect.
  bool Refuse(PlayerExhaustion&) {
    if (IsCoolingDown() || !Player().Health()->IsAlive()) return false;
    Stamina& stamina = Player().Stamina();
    // With 10 stamina and a level of 40, 30 are healed. A hero already above the level loses
    // nothing, and the cooldown, popup and sound follow all the same.
    const int missing = Data().RestoredValue(stamina, Data().RestoredShare) - stamina.Value();
    if (missing > 0) stamina.Heal(missing);
    StartCooldown(Data().Cooldown);
    TrySayOnHero(Data().PopupTextKey, Data().PopupColor);
    MinotaurMechanicFx::PlaySfx(Data().BreathSfx, Tf().Position());
    return true;
  }
};
}  // namespace
REGISTER_TYPE(UM_BoundZazar_TitansBreath);
