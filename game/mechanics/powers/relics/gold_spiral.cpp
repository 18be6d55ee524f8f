// The gold spiral: it hits harder while the hero stands in a bush or in tall grass.
#include "game/masteries/moves/stealth/player_hiding_spot.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_state_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/with_damage_scale.hpp"
#include "game/player/player.hpp"

class UM_GoldSpiral_GoldInTheGrass : public WithDamageScale<PairWeaponStateDamageBonus> {
 public:
  static constexpr Name TooltipKey = "gold-spiral-gold-in-the-grass",
                        PopupTextKey = "gold-spiral-gold-in-the-grass-popup";
  UM_GoldSpiral_GoldInTheGrass() : WithDamageScale(1.4f) {}

  bool Holds(PairWeaponTracker& tracker, bool) const override {
    const auto cover = tracker.Find<PlayerHidingSpot>();
    return cover && cover->IsInSpot(tracker.Tf().Position());
  }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Times(_damageScale))}; }
};
REGISTER_TYPE(UM_GoldSpiral_GoldInTheGrass);
