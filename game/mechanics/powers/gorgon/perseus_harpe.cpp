// The harpe of the gorgon pair: it cuts deeper into those who can't move.
#include "game/mechanics/enemies/enemy_helplessness.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"

class UM_GorgonPair_PerseusHarpe : public PairWeaponDamageBonus {
 public:
  static constexpr Name TooltipKey = "gorgon-perseus-harpe", PopupTextKey = "gorgon-perseus-harpe-popup";

  float DamageScale() const override { return _damageScale; }
  bool Applies(PairWeaponTracker&, AI& enemy) const override { return EnemyHelplessness::CannotMove(&enemy); }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Times(_damageScale))}; }
  void Describe(Fields& f) override {
    PairWeaponDamageBonus::Describe(f);
    f("damageScale", _damageScale);
  }

 private:
  float _damageScale = 1.6f;
};
REGISTER_TYPE(UM_GorgonPair_PerseusHarpe);
