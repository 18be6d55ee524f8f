// Doom and night hit harder whom the first has almost taken, and whom the second finds alone.
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"

class UM_DoomNight_Inevitable : public PairWeaponDamageBonus {
 public:
  static constexpr Name TooltipKey = "doomnight-inevitable", PopupTextKey = "doomnight-inevitable-popup";

  float HealthThreshold = 0.35f;  // the share of its life below which an enemy has to be

  static bool IsDoomed(float healthShare, float threshold) { return healthShare < threshold; }

  float DamageScale() const override { return _damageScale; }
  Name PopupKey() const override { return PopupTextKey; }
  bool Applies(PairWeaponTracker&, AI& enemy) const override {
    return IsDoomed(DamageBonusHit::HealthShareOf(enemy.Health()), HealthThreshold);
  }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Times(_damageScale), Percent(HealthThreshold))};
  }
  void Describe(Fields& f) override {
    PairWeaponDamageBonus::Describe(f);
    f("healthThreshold", HealthThreshold);
    f("damageScale", _damageScale);
  }

 private:
  float _damageScale = 2;
};
REGISTER_TYPE(UM_DoomNight_Inevitable);

class UM_DoomNight_NightPrey : public PairWeaponDamageBonus {
 public:
  static constexpr Name TooltipKey = "doomnight-night-prey", PopupTextKey = "doomnight-night-prey-popup";

  float AloneRadius = 6;  // in which there must be no other enemy

  float DamageScale() const override { return _damageScale; }
  Name PopupKey() const override { return PopupTextKey; }
  bool Applies(PairWeaponTracker&, AI& enemy) const override {
    return EnemyClass::IsRegular(&enemy) && !EnemyClass::AnyOtherEnemyNear(&enemy, AloneRadius);
  }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Times(_damageScale), Number(AloneRadius))};
  }
  void Describe(Fields& f) override {
    PairWeaponDamageBonus::Describe(f);
    f("aloneRadius", AloneRadius);
    f("damageScale", _damageScale);
  }

 private:
  float _damageScale = 2;
};
REGISTER_TYPE(UM_DoomNight_NightPrey);
