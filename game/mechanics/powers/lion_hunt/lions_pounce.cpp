// The kopis of the lion hunt: it deals more damage to enemies that fight somebody else.
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/with_damage_scale.hpp"

class UM_LionHunt_LionsPounce : public WithDamageScale<PairWeaponDamageBonus> {
 public:
  static constexpr Name TooltipKey = "lionhunt-lions-pounce", PopupTextKey = "lionhunt-lions-pounce-popup";
  UM_LionHunt_LionsPounce() : WithDamageScale(2) {}

  bool Applies(PairWeaponTracker& tracker, AI& enemy) const override {
    return EnemyClass::IsFightingSomeoneElse(tracker.Player(), &enemy);
  }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Times(_damageScale))}; }
};
REGISTER_TYPE(UM_LionHunt_LionsPounce);
