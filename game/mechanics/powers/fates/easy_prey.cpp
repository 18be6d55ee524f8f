// The set Doom and Night: one blade does more damage to enemies with little health, the other blade to regular enemies
// that stand alone.
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/with_damage_scale.hpp"
#include "game/mechanics/pool_share.hpp"

class UM_DoomNight_Inevitable : public WithDamageScale<PairWeaponDamageBonus> {
 public:
  static constexpr Name TooltipKey = "doomnight-inevitable", PopupTextKey = "doomnight-inevitable-popup";
  UM_DoomNight_Inevitable() : WithDamageScale(2) {}

  float HealthThreshold = 0.35f;  // the enemy must be below this share of its health

  Name PopupKey() const override { return PopupTextKey; }
  bool Applies(PairWeaponTracker&, AI& enemy) const override {
    return PoolShare::IsBelow(*enemy.Health(), HealthThreshold);
  }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Times(_damageScale), Percent(HealthThreshold))};
  }
  void Describe(Fields& f) override {
    WithDamageScale::Describe(f);
    f("healthThreshold", HealthThreshold);
  }
};
REGISTER_TYPE(UM_DoomNight_Inevitable);

class UM_DoomNight_NightPrey : public WithDamageScale<PairWeaponDamageBonus> {
 public:
  static constexpr Name TooltipKey = "doomnight-night-prey", PopupTextKey = "doomnight-night-prey-popup";
  UM_DoomNight_NightPrey() : WithDamageScale(2) {}

  float AloneRadius = 6;  // in which there must be no other enemy

  Name PopupKey() const override { return PopupTextKey; }
  bool Applies(PairWeaponTracker&, AI& enemy) const override {
    return EnemyClass::IsRegular(&enemy) && !EnemyClass::AnyOtherEnemyNear(&enemy, AloneRadius);
  }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Times(_damageScale), Number(AloneRadius))};
  }
  void Describe(Fields& f) override {
    WithDamageScale::Describe(f);
    f("aloneRadius", AloneRadius);
  }
};
REGISTER_TYPE(UM_DoomNight_NightPrey);
