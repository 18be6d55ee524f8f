// The dark sword of the gorgon pair: its heavy hits turn regular enemies that face the hero to stone.
#pragma once
#include "game/mechanics/pair_weapon/pair_weapon_mechanic.hpp"

class PerEnemyTimer;

class UM_GorgonPair_MedusasGaze : public WeaponPower<class GazeTracker> {
 public:
  static constexpr Name TooltipKey = "gorgon-medusas-gaze", StoneTimerKey = "gorgon-stone";

  float StoneDuration = 2, PerEnemyCooldown = 12;

  static bool Faces(const AI& enemy, Vec3 position);
  static PerEnemyTimer& StoneTimerOf(const Player& hero);  // the pair's powers that petrify share it

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(StoneDuration), Number(PerEnemyCooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("stoneDuration", StoneDuration);
    f("perEnemyCooldown", PerEnemyCooldown);
  }
};
