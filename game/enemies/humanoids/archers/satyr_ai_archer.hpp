// The satyr with bow or staff, who may kick whoever comes too close.
#pragma once
#include <optional>

#include "game/enemies/humanoids/archers/archer_ai.hpp"

class SatyrAI_Archer : public ArcherAI {
 public:
  void Initialize(const SpawnOverrides& overrides) override;
  void Describe(Fields& f) override;

 private:
  const Manner& KindsManner() const override;
  bool Kicks() override;
  void Kick() override;
  void Loose(WeaponBow& bow) override;
  void OnRightArmChanged() override;

  Ref<MeleeAttacker> _attacker;
  std::optional<DamagePair> _overrideRangedDamage;  // of his arrows
  Ref<SceneObject> _defaultHorns, _staffHorns;
};
