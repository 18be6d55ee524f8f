// The tyrant slayers: the hero hits harder while he is poisoned, burning, chilled or wet.
#include "game/combat/over_time/dot.hpp"
#include "game/mechanics/hero_fire.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_state_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/with_damage_scale.hpp"
#include "game/player/player.hpp"

// Supplies the condition, texts and starting damage factor of 1.6; the base class does the rest.
class UM_TyrantSlayers_StrengthInTorment : public WithDamageScale<PairWeaponStateDamageBonus> {
 public:
  static constexpr Name TooltipKey = "tyrantslayers-strength-in-torment",
                        PopupTextKey = "tyrantslayers-strength-in-torment-popup";
  UM_TyrantSlayers_StrengthInTorment() : WithDamageScale(1.6f) {}

  static bool IsTormented(::Player& hero) {
    // Poison, chill and wetness share the base ADot, so one test covers them, while fire is asked
    // for separately. One of the four is enough, and several at once count no more than one.
    const std::array<ADot*, 3> others{&hero.Implementation(IPoisonable{}), &hero.Implementation(IFreezable{}),
                                      &hero.Implementation(IWet{})};
    return IsHeroBurning(hero) || std::ranges::any_of(others, &ADot::IsActive);
  }

  // Reads the hero's present state and stores nothing, so the answer turns false once the last of
  // these conditions ends.
  bool Holds(PairWeaponTracker& tracker, bool) const override { return IsTormented(tracker.Player()); }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Times(_damageScale))}; }
};
REGISTER_TYPE(UM_TyrantSlayers_StrengthInTorment);
