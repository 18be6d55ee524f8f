// The moves of a pair of weapons: those of each family, and those that one weapon has for itself.
#pragma once
#include <span>
#include <vector>

#include "engine/assets/asset.hpp"
#include "game/combat/damage/animation_tags.hpp"
#include "game/masteries/warfare/dual_stance_family.hpp"
#include "game/masteries/warfare/leap_move.hpp"

enum class PlayerAttackKind;

struct DualAttack {
  Name State;
  float ExitTime = 0;
  AnimationTags::Tag Tags = AnimationTags::Tag::None;  // added to those of the weapon
  float RootMotionScale = 1;
  float WindUpScale = 0, WindUpEnd = 0;  // above 1, the clip plays so many times slower up to that second
  void Describe(Fields& f);
};
using DualAttacks = std::span<const DualAttack>;

struct DualDance {
  std::vector<DualAttack> Lights, Rolls, StepBacks, Runs;
  DualAttacks Of(PlayerAttackKind kind) const;
  void Describe(Fields& f);
};

// What it leaves empty is taken from the tables.
class DualStanceMoves : public Asset {
 public:
  DualAttacks AttacksOf(PlayerAttackKind kind, bool holds) const;  // `holds`: a heavy press that was held
  bool HasLeap() const { return bool(_leap.State); }
  const LeapMove& Leap() const { return _leap; }
  void Describe(Fields& f) override;

 private:
  std::vector<DualAttack> _heavies, _holds;
  DualDance _dance;
  LeapMove _leap;
};

class DualStanceTables : public Asset {
 public:
  using Dance = DualDance;
  static constexpr AnimationTags::Tag StaggerInPlace = AnimationTags::Tag::HeavyAttack | AnimationTags::Tag::FromUp;

  DualAttacks HeaviesOf(DualStanceFamily family) const;
  DualAttacks DanceOf(const WeaponData* right, PlayerAttackKind kind) const;  // its own moves, else its family's

  DualAttacks SwordHeavies() const { return _swordHeavies; }
  DualAttacks DaggerHeavies() const { return _daggerHeavies; }
  DualAttacks SpearHeavies() const { return _spearHeavies; }
  DualAttacks CurvedHeavies() const { return _curvedHeavies; }

  void Describe(Fields& f) override;

 private:
  DualAttacks DanceOf(DualStanceFamily family, PlayerAttackKind kind) const;

  std::vector<DualAttack> _swordHeavies, _daggerHeavies, _maceHeavies, _spearHeavies, _curvedHeavies, _shieldHeavies;
  Dance _swordDance, _maceDance, _spearDance, _shieldDance;
};
