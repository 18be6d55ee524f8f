// The bull xiphos: a light blow deals more damage to an enemy that is about to strike the hero.
#pragma once
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/with_damage_scale.hpp"

class UM_BullXiphos_OnTheHorns : public WithDamageScale<PairWeaponDamageBonus> {
 public:
  static constexpr Name TooltipKey = "bull-xiphos-on-the-horns", PopupTextKey = "bull-xiphos-on-the-horns-popup";
  UM_BullXiphos_OnTheHorns() : WithDamageScale(1.6f) {}

  static bool IsWindingUpAt(Ref<AI> enemy, const Player& player);  // the enemy's blow is still to come
  static bool IsLightHit(const Ptr<PlayerAttackStart>& attack, Ref<SceneObject> damager);

  bool Applies(PairWeaponTracker& tracker, AI& enemy) const override { return IsWindingUpAt(&enemy, tracker.Player()); }
  bool AppliesTo(const DamageBonusHit& hit) const override;
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Times(_damageScale))}; }
};
