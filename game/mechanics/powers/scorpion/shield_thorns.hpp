// The scorpion's shield: it gives back most of what it blocks, and no poison gets past it.
#pragma once
#include "game/mechanics/mechanic_traits.hpp"
#include "game/mechanics/unique_mechanic.hpp"

class UM_ScorpionHeavy_ShieldThorns : public HoplitePower<class PoisonWard>, public IShieldThorns {
 public:
  static constexpr float BlockedShareOfOne = 0.7f;

  static bool IsOn(Ref<const WeaponData> shield);
  float BlockedShare(const WeaponData& shield) const override;

  bool CanStackThisEffects() const override { return true; }
  void CollectElements(std::vector<DamageType>& elements) const override;
  StatLines GetLocalizedStats(Ref<IInventoryItem> item) const override;
};
