// Attack animations that replace a weapon's own while a mechanic is active.
#pragma once
#include <optional>
#include <vector>

#include "game/combat/weapons/weapon_data.hpp"

class WeaponAttackSet {
 public:
  WeaponData::Names Animations(WeaponData::AttackType type) const;
  float ExitTime(WeaponData::AttackType type) const { return Of(type).ExitTime; }
  std::optional<AnimationTags> TryGetTags(WeaponData::AttackType type, Name animation) const;

  void Describe(Fields& f);

 private:
  struct Chain {
    std::vector<AnimationTags> Moves;
    float ExitTime = 1.5f;
    mutable std::vector<Name> Names;  // filled when they are first needed
  };
  const Chain& Of(WeaponData::AttackType type) const { return type == WeaponData::AttackType::Heavy ? _heavy : _light; }
  Chain _light, _heavy;
};
