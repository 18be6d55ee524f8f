// The harpe of the gorgon pair: it deals more damage to enemies that can't move.
#include "game/mechanics/enemies/enemy_helplessness.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/with_damage_scale.hpp"

class UM_GorgonPair_PerseusHarpe : public WithDamageScale<PairWeaponDamageBonus> {
 public:
  static constexpr Name TooltipKey = "gorgon-perseus-harpe", PopupTextKey = "gorgon-perseus-harpe-popup";
  UM_GorgonPair_PerseusHarpe() : WithDamageScale(1.6f) {}

  bool Applies(PairWeaponTracker&, AI& enemy) const override { return EnemyHelplessness::CannotMove(&enemy); }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Times(_damageScale))}; }
};
REGISTER_TYPE(UM_GorgonPair_PerseusHarpe);
