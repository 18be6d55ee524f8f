// The kopis of the lion hunt: it hits those harder who fight somebody else.
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"

class UM_LionHunt_LionsPounce : public PairWeaponDamageBonus {
 public:
  static constexpr Name TooltipKey = "lionhunt-lions-pounce", PopupTextKey = "lionhunt-lions-pounce-popup";

  float DamageScale() const override { return _damageScale; }
  bool Applies(PairWeaponTracker& tracker, AI& enemy) const override {
    return EnemyClass::IsFightingSomeoneElse(tracker.Player(), &enemy);
  }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Times(_damageScale))}; }
  void Describe(Fields& f) override {
    PairWeaponDamageBonus::Describe(f);
    f("damageScale", _damageScale);
  }

 private:
  float _damageScale = 2;
};
REGISTER_TYPE(UM_LionHunt_LionsPounce);
