// The twisted dagger: the blow that kills one enemy goes on into the next.
#pragma once
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"

class UM_TwistedDagger_ThyestesScheme : public WeaponPower<class SchemeTracker> {
 public:
  static constexpr Name TooltipKey = "twisted-dagger-thyestes-scheme",
                        PopupTextKey = "twisted-dagger-thyestes-scheme-popup";

  float Radius = 3;       // around the killed one
  float MinShare = 0.5f;  // of the dagger's damage, which goes on at least
  AssetRef<Template> FlashVfx;
  float FlashVfxLifetime = 2;
  Ptr<Template> Lightning;  // a LightningLine
  float LightningChestHeight = 1.1f;

  struct HealthBeforeHit {  // goes with each hit of the dagger
    int Value = 0;
  };
  static int Excess(float killingDamage, int healthBefore) {
    return std::max(RoundToInt(killingDamage) - healthBefore, 0);
  }
  static Ref<MeleeWeapon> WeaponOf(Ref<SceneObject> damager) {  // itself, or what has shot it
    return Weapon::Striking(damager, nullptr).As<MeleeWeapon>();
  }
  Vec3 BladePointOf(const EnemyKill& kill) const;
  Vec3 ChestOf(const AI& enemy) const;

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Percent(MinShare))}; }
  void Describe(Fields& f) override;
};
