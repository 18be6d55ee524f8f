// The twisted dagger: the blow that kills one enemy goes on into the next.
#pragma once
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"

class UM_TwistedDagger_ThyestesScheme : public WeaponPower<class SchemeTracker> {
 public:
  static constexpr Name TooltipKey = "twisted-dagger-thyestes-scheme",
                        PopupTextKey = "twisted-dagger-thyestes-scheme-popup";

  float Radius = 3;       // around the killed enemy
  float MinShare = 0.5f;  // at least this share of the dagger's damage is dealt to the next enemy
  AssetRef<Template> FlashVfx;
  float FlashVfxLifetime = 2;
  Ptr<Template> Lightning;  // has a LightningLine
  float LightningChestHeight = 1.1f;

  struct HealthBeforeHit {  // of the struck enemy; attached to each hit of the dagger
    int Value = 0;
  };
  static int Excess(float killingDamage, int healthBefore) {
    return std::max(RoundToInt(killingDamage) - healthBefore, 0);
  }
  static Ref<MeleeWeapon> WeaponOf(Ref<SceneObject> damager) {  // the damager, or the weapon that shot it
    return Weapon::Striking(damager, nullptr).As<MeleeWeapon>();
  }
  Vec3 BladePointOf(const EnemyKill& kill) const;
  Vec3 ChestOf(const AI& enemy) const;

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Percent(MinShare))}; }
  void Describe(Fields& f) override;
};
