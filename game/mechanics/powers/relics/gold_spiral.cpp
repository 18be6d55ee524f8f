// The gold spiral: it hits harder while the hero stands in a bush or in tall grass.
#include "game/masteries/moves/stealth/player_hiding_spot.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_state_damage_bonus.hpp"
#include "game/player/player.hpp"

class UM_GoldSpiral_GoldInTheGrass : public PairWeaponStateDamageBonus {
 public:
  static constexpr Name TooltipKey = "gold-spiral-gold-in-the-grass",
                        PopupTextKey = "gold-spiral-gold-in-the-grass-popup";

  float DamageScale() const override { return _damageScale; }
  bool Holds(PairWeaponTracker& tracker, bool) const override {
    const auto cover = tracker.Find<PlayerHidingSpot>();
    return cover && cover->IsInSpot(tracker.Tf().Position());
  }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Times(_damageScale))}; }
  void Describe(Fields& f) override {
    PairWeaponStateDamageBonus::Describe(f);
    f("damageScale", _damageScale);
  }

 private:
  float _damageScale = 1.4f;
};
REGISTER_TYPE(UM_GoldSpiral_GoldInTheGrass);
