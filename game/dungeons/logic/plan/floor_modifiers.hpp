// The boons and banes of a floor, the same for every player for a whole cycle.
#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "game/dungeons/logic/layout/block_metadata.hpp"

enum class ModifierPolarity { Positive, Negative, Mixed };

enum class ModifierEffect {
  ElementWeakness,
  TrapMastery,
  GoldRush,
  Vigour,
  Swiftness,
  Thorns,
  Regeneration,
  SkillHaste,
  PotentPotions,
  Fortified,
  Savage,
  CursedBlades,
  FrailHealing,
  Plague,
  Frenzy,
  BloodPact,
  VolatileTraps,
};

struct ModifierSpec {
  std::string Id;  // a modifier without an id is never picked
  ModifierPolarity Polarity = ModifierPolarity::Positive;
  ModifierEffect Effect = ModifierEffect::ElementWeakness;
  std::string Group;  // a floor gets at most one modifier of a group; empty: the id is the group
  double Weight = 1;
  int MinFloor = 1;
  std::vector<double> Value, SecondValue;  // by floor; the last value applies to all deeper floors
  std::vector<DungeonElement> Elements;    // one of them is drawn
  int RequiresTrapDevices = 0;             // at least this many traps near enemies on the floor
};

struct FloorModifierPool {
  std::vector<ModifierSpec> Positive, Negative;
  std::vector<int> CountPerFloor;  // the last value applies to all deeper floors
};

struct PickedModifier {
  std::string Id;
  ModifierEffect Effect = ModifierEffect::ElementWeakness;
  ModifierPolarity Polarity = ModifierPolarity::Positive;
  double Value = 0, SecondValue = 0;
  DungeonElement Element = DungeonElement::None;

  friend bool operator==(const PickedModifier&, const PickedModifier&) = default;
};

namespace ModifierPicker {
// The first pick is from `Positive`, if one suits the floor, and all others are from `Negative`. The order of the pool
// doesn't matter.
std::vector<PickedModifier> PickFloor(int floor, uint64_t floorSeed, int trapDevicesOnFloor,
                                      const FloorModifierPool& pool);

double ValueFor(std::span<const double> values, int floor);
}  // namespace ModifierPicker
