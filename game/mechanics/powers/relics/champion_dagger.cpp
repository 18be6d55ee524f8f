// The champion's dagger: it deals more damage to enemies that have more health left than the hero.
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/with_damage_scale.hpp"
#include "game/player/player.hpp"

class UM_ChampionDagger_CourageOfTheSmall : public WithDamageScale<PairWeaponDamageBonus> {
 public:
  static constexpr Name TooltipKey = "champion-dagger-courage-of-the-small",
                        PopupTextKey = "champion-dagger-courage-of-the-small-popup";
  UM_ChampionDagger_CourageOfTheSmall() : WithDamageScale(1.4f) {}

  static bool IsStronger(Ref<const HealthBase> enemy, Ref<const HealthBase> hero) {
    return enemy && hero && hero->Value() < enemy->Value();
  }

  bool Applies(PairWeaponTracker& tracker, AI& enemy) const override {
    return IsStronger(enemy.Health(), tracker.Player().Health());
  }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Times(_damageScale))}; }
};
REGISTER_TYPE(UM_ChampionDagger_CourageOfTheSmall);
