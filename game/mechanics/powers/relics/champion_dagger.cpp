// The champion's dagger: it hits those harder who have more life left than the hero.
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/player/player.hpp"

class UM_ChampionDagger_CourageOfTheSmall : public PairWeaponDamageBonus {
 public:
  static constexpr Name TooltipKey = "champion-dagger-courage-of-the-small",
                        PopupTextKey = "champion-dagger-courage-of-the-small-popup";

  static bool IsStronger(Ref<const HealthBase> enemy, Ref<const HealthBase> hero) {
    return enemy && hero && hero->Value() < enemy->Value();
  }

  float DamageScale() const override { return _damageScale; }
  bool Applies(PairWeaponTracker& tracker, AI& enemy) const override {
    return IsStronger(enemy.Health(), tracker.Player().Health());
  }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Times(_damageScale))}; }
  void Describe(Fields& f) override {
    PairWeaponDamageBonus::Describe(f);
    f("damageScale", _damageScale);
  }

 private:
  float _damageScale = 1.4f;
};
REGISTER_TYPE(UM_ChampionDagger_CourageOfTheSmall);
