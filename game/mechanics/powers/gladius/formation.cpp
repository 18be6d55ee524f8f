// The gladius: it hits harder while an ally, or the legion's eagle, is near the hero.
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_state_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/with_damage_scale.hpp"
#include "game/mechanics/powers/gladius/legion_eagle.hpp"

class UM_GladiusDagger_Formation : public WithDamageScale<PairWeaponStateDamageBonus> {
 public:
  static constexpr Name TooltipKey = "gladiusdagger-formation", PopupTextKey = "gladiusdagger-formation-popup";
  UM_GladiusDagger_Formation() : WithDamageScale(1.4f) {}

  bool Holds(PairWeaponTracker& tracker, bool isActive) const override {
    const Vec3 hero = tracker.Tf().Position();
    // Depends on whether the bonus already holds, so that a hero at the edge doesn't keep
    // switching it on and off.
    const float radius = WithTolerance(_allyRadius, isActive);
    // An ally is enough, and the eagle is looked for only without one. It is measured with this
    // same radius, not with that of its own circle, so the two powers can disagree about whether
    // the hero is near it.
    return EnemyClass::AnyAllyNear(hero, radius) ||
           UM_GladiusDagger_LegionEagle::StandsNear(tracker.Player(), hero, radius);
  }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(_allyRadius), Times(_damageScale))};
  }
  void Describe(Fields& f) override {
    // Goes through WithDamageScale, so that the base's own fields are described along with the
    // radius.
    WithDamageScale::Describe(f);
    f("allyRadius", _allyRadius);
  }

 private:
  float _allyRadius = 5;
};
REGISTER_TYPE(UM_GladiusDagger_Formation);
