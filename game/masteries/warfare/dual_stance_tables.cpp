/*
 * Picks the list of attacks for a pair of weapons, by family and by kind of attack. The public
 * DanceOf tries the right weapon's own DualStanceMoves before the tables of its family, while
 * HeaviesOf looks only at the family. The results are spans into the vectors of these assets, so
 * they own nothing and must not outlive them.
 */
#include "game/masteries/warfare/dual_stance_tables.hpp"

#include "engine/data/types.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/player/attack/player_attack_start.hpp"

REGISTER_TYPE(DualStanceMoves);
REGISTER_TYPE(DualStanceTables);

void DualAttack::Describe(Fields& f) {
  f("state", State, Fill::Required);
  f("exitTime", ExitTime);
  f("tags", Tags);
  f("rootMotionScale", RootMotionScale);
  f("windUpScale", WindUpScale);
  f("windUpEnd", WindUpEnd);
}

void DualDance::Describe(Fields& f) {
  f("lights", Lights);
  f("rolls", Rolls);
  f("stepBacks", StepBacks);
  f("runs", Runs);
}

DualAttacks DualDance::Of(PlayerAttackKind kind) const {
  switch (kind) {
    case PlayerAttackKind::Combo: return Lights;
    case PlayerAttackKind::Sprint: return Runs;
    case PlayerAttackKind::Roll: return Rolls;
    case PlayerAttackKind::StepBack: return StepBacks;
    default: return {};
  }
}

void DualStanceMoves::Describe(Fields& f) {
  f("heavies", _heavies);
  f("holds", _holds);
  // Called directly and not under a name, so lights, rolls, stepBacks and runs are keys beside
  // heavies and holds.
  _dance.Describe(f);
  f("leap", _leap);
}

DualAttacks DualStanceMoves::AttacksOf(PlayerAttackKind kind, bool holds) const {
  if (kind == PlayerAttackKind::Heavy) return holds ? _holds : _heavies;
  return _dance.Of(kind);
}

void DualStanceTables::Describe(Fields& f) {
  f("swordHeavies", _swordHeavies);
  f("daggerHeavies", _daggerHeavies);
  f("maceHeavies", _maceHeavies);
  f("spearHeavies", _spearHeavies);
  f("curvedHeavies", _curvedHeavies);
  f("shieldHeavies", _shieldHeavies);
  f("swordDance", _swordDance);
  f("maceDance", _maceDance);
  f("spearDance", _spearDance);
  f("shieldDance", _shieldDance);
}

// The dagger and curved lists are never chosen by family. Callers reach them through their own
// accessors.
DualAttacks DualStanceTables::HeaviesOf(DualStanceFamily family) const {
  switch (family) {
    case DualStanceFamily::Blades: return _swordHeavies;
    case DualStanceFamily::Blunt: return _maceHeavies;
    case DualStanceFamily::Spears: return _spearHeavies;
    case DualStanceFamily::Shields: return _shieldHeavies;
    case DualStanceFamily::None: return {};
  }
  // Each family returns above. A new one needs a case in both switches, as getting here is
  // undefined behaviour.
  std::unreachable();
}

DualAttacks DualStanceTables::DanceOf(const WeaponData* right, PlayerAttackKind kind) const {
  const Ref<DualStanceMoves> moves = right ? right->DualStanceMoves() : nullptr;
  const DualAttacks own = moves ? moves->AttacksOf(kind, false) : DualAttacks();
  // The fallback works list by list: a one-handed sword with its own lights but no rolls uses
  // those lights for Combo and the Rolls of _swordDance for Roll. With no right weapon, the family
  // is None and the result is empty.
  return own.empty() ? DanceOf(DualStanceFamilyOf(right), kind) : own;
}

DualAttacks DualStanceTables::DanceOf(DualStanceFamily family, PlayerAttackKind kind) const {
  switch (family) {
    case DualStanceFamily::Blades: return _swordDance.Of(kind);
    case DualStanceFamily::Blunt: return _maceDance.Of(kind);
    case DualStanceFamily::Spears: return _spearDance.Of(kind);
    case DualStanceFamily::Shields: return _shieldDance.Of(kind);
    case DualStanceFamily::None: return {};
  }
  std::unreachable();
}
