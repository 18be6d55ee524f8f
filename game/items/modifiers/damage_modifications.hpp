// Modifications that concern a type of damage: what a weapon deals, what armour stops, what the hero resists.
#pragma once
#include <span>
#include <vector>

#include "game/combat/damage/damage_pair.hpp"
#include "game/items/modifiers/modification.hpp"

// Changes each of a weapon's base damages that is of this type or of one below it.
struct DamageModification : BaseModification {
  ::DamageType DamageType;
};

struct DamagePairModification : BaseModification {
  ::DamagePair DamagePair;
};
struct AdditionalDamageModification : DamagePairModification {};
struct DamageGainModification : DamagePairModification {};  // adds to a weapon's own damage, not to its duration
struct AdditionalArmourModification : DamagePairModification {};
struct SelfDamageModification : DamagePairModification {};  // dealt to the wearer, by jewellery only

struct ResistModificationBase : BaseModification {
  virtual ::DamageType DamageType() const = 0;
};
struct PoisonResistModification : ResistModificationBase {
  ::DamageType DamageType() const override { return DamageType::Poison; }
};
struct StunResistModification : ResistModificationBase {
  ::DamageType DamageType() const override { return DamageType::Stun; }
};
struct DamageTypeResistModification : ResistModificationBase {
  ::DamageType Type;
  ::DamageType DamageType() const override { return Type; }
};

// Adds to each base entry the first additional armour of its type. The additions that are left become entries of their
// own.
std::vector<DamagePair> MergeArmour(std::span<const DamagePair> baseArmour, const ModificationList& modifications);
