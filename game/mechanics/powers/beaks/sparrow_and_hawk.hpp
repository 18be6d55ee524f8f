// Sparrow and Hawk: hits on big enemies, champions and bosses restore stamina.
#pragma once
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_mechanic.hpp"

class UM_BeakedBlades_SparrowAndHawk : public WeaponPower<class SparrowTracker> {
 public:
  static constexpr Name TooltipKey = "beaked-sparrow-and-hawk", PopupTextKey = "beaked-sparrow-and-hawk-popup";

  float StaminaRestore = 0.1f;  // share of the maximum stamina; each blade restores it once in an attack

  static bool IsHawkTarget(Ref<AI> enemy) {
    return EnemyClass::IsBig(enemy) || EnemyClass::IsChampion(enemy) || EnemyClass::IsBoss(enemy);
  }

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(StaminaRestore))};
  }
  void Describe(Fields& f) override;
};
