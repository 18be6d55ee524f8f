// Into the gap: the blade deals more damage to enemies that lie on the ground.
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"

class UM_Murmillo_IntoTheGap : public PairWeaponDamageBonus {
 public:
  static constexpr Name TooltipKey = "murmillo-into-the-gap", PopupTextKey = "murmillo-into-the-gap-popup";

  float KnockedDownDamage = 0.3f;  // 0.3: 30% more damage

  float DamageScale() const override { return 1 + KnockedDownDamage; }
  bool Applies(PairWeaponTracker&, AI& enemy) const override { return enemy.IsKnockedDown(); }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(KnockedDownDamage))};
  }
  void Describe(Fields& f) override {
    PairWeaponDamageBonus::Describe(f);
    f("knockedDownDamage", KnockedDownDamage);
  }
};
REGISTER_TYPE(UM_Murmillo_IntoTheGap);
