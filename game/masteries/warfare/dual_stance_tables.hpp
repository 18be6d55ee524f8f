// The moves for pairs of weapons. Each family has its own, and a particular weapon may have its own, too.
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
  // If WindUpScale is above 1, the clip plays that many times slower until WindUpEnd, in seconds of the clip.
  float WindUpScale = 0, WindUpEnd = 0;
  void Describe(Fields& f);
};
using DualAttacks = std::span<const DualAttack>;

struct DualDance {
  std::vector<DualAttack> Lights, Rolls, StepBacks, Runs;
  DualAttacks Of(PlayerAttackKind kind) const;
  void Describe(Fields& f);
};

// The moves for pairs with one particular weapon in the right hand. If a list is empty, the one in DualStanceTables is
// used.
class DualStanceMoves : public Asset {
 public:
  DualAttacks AttacksOf(PlayerAttackKind kind, bool holds) const;  // `holds`: the heavy button is held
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
  DualAttacks DanceOf(const WeaponData* right, PlayerAttackKind kind) const;  // the weapon's own moves, or its family's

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
