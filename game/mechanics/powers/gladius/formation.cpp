// The gladius: it hits harder beside an ally, and beside the eagle.
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_state_damage_bonus.hpp"
#include "game/mechanics/powers/gladius/legion_eagle.hpp"

class UM_GladiusDagger_Formation : public PairWeaponStateDamageBonus {
 public:
  static constexpr Name TooltipKey = "gladiusdagger-formation", PopupTextKey = "gladiusdagger-formation-popup";

  float DamageScale() const override { return _damageScale; }
  bool Holds(PairWeaponTracker& tracker, bool isActive) const override {
    const Vec3 hero = tracker.Tf().Position();
    const float radius = WithTolerance(_allyRadius, isActive);
    return EnemyClass::AnyAllyNear(hero, radius) ||
           UM_GladiusDagger_LegionEagle::StandsNear(tracker.Player(), hero, radius);
  }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(_allyRadius), Times(_damageScale))};
  }
  void Describe(Fields& f) override {
    PairWeaponStateDamageBonus::Describe(f);
    f("allyRadius", _allyRadius);
    f("damageScale", _damageScale);
  }

 private:
  float _allyRadius = 5, _damageScale = 1.4f;
};
REGISTER_TYPE(UM_GladiusDagger_Formation);
