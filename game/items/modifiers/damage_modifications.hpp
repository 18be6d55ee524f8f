// Modifications that speak of a type of damage: what a weapon deals, what armour stops, what the hero resists.
#pragma once
#include <span>
#include <vector>

#include "game/combat/damage/damage_pair.hpp"
#include "game/items/modifiers/modification.hpp"

// Changes each base damage of a weapon that is of this type or below it.
struct DamageModification : BaseModification {
  ::DamageType DamageType;
};

struct DamagePairModification : BaseModification {
  ::DamagePair DamagePair;
};
struct AdditionalDamageModification : DamagePairModification {};
struct DamageGainModification : DamagePairModification {};  // more of a weapon's own damage, no longer
struct AdditionalArmourModification : DamagePairModification {};
struct SelfDamageModification : DamagePairModification {};  // dealt to the wearer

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

// Each base entry takes the first additional armour of its type; what is left over follows as entries of its own.
std::vector<DamagePair> MergeArmour(std::span<const DamagePair> baseArmour, const ModificationList& modifications);
