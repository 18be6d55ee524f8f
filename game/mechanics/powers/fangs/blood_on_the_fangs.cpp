// Tooth and fangs: they deal more damage to enemies that have hurt the hero, for as long as these fight him.
#include "game/mechanics/enemies/fight_memory.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/with_damage_scale.hpp"

namespace {
class UM_ToothFangs_BloodOnTheFangs : public WithDamageScale<WeaponPower<class FangsTracker, PairWeaponDamageBonus>> {
 public:
  static constexpr Name TooltipKey = "toothfangs-blood-on-the-fangs",
                        PopupTextKey = "toothfangs-blood-on-the-fangs-popup";
  UM_ToothFangs_BloodOnTheFangs() : WithDamageScale(1.6f) {}

  bool Applies(PairWeaponTracker& tracker, AI& enemy) const override {
    return PairWeaponMemory::Of(tracker.Player()).Fights().HasHurtYou(&enemy);
  }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Times(_damageScale))}; }
};

class FangsTracker : public DamageBonusTrackerOf<UM_ToothFangs_BloodOnTheFangs> {
  void Begin() override {
    PairWeaponMemory::Of(Player()).Fights();  // creates the memory, so that it notes from now on who hurts the hero
    DamageBonusTracker::Begin();
  }
};
}  // namespace
REGISTER_TYPE(UM_ToothFangs_BloodOnTheFangs);
