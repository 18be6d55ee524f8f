// The numbers of the hero that can be shown and explained.
#pragma once

// Names the hero's attributes, units and stats as enums whose order matters: attributes serve as
// bit positions, stats as array indexes, and neighbouring stats share a unit and a hint by range.
enum class HeroAttribute { Vitality, Endurance, Strength, Dexterity, Intelligence };

enum class HeroStatUnit { Integer, Decimal, Percent, PerSecond, Bonus, Tier, Count };  // Percent: 0.5 is 50%

// clang-format off
enum class HeroStat {
  // A new stat belongs inside the range that it resembles: one placed between FireDamage and
  // PoisonDamage takes over their look. FloorModifiers has to stay last, because HeroStatCount is
  // derived from it.
  None,
  Vitality, Endurance, Strength, Dexterity, Intelligence,
  CarryWeight, CarryLimitMiddle, CarryLimitHeavy, EquipLoad,
  Health, HealthRegen, Stamina, StaminaRegen, Energy, EnergyRegen, EnergyShield, EnergyShieldRegen,
  AverageDamage, SlashDamage, PierceDamage, StrikeDamage, CleaveDamage,
  FireDamage, ColdDamage, ElectroDamage, WaterDamage, AirDamage, EarthDamage, PoisonDamage,
  StrengthDamageScale, StrengthDamageBonus, PierceDamageScale, PierceDamageBonus,
  ShootAccuracy, HeadShot, Thorns, ThornsFromArmour,
  AverageArmour, SlashArmour, PierceArmour, StrikeArmour, CleaveArmour, ArmourEfficiency,
  FireResist, ColdResist, ElectroResist, WaterResist, AirResist, EarthResist, PoisonResist,
  Block, RollCost, GearMass, AttackStaminaCost, SprintStaminaCost, BlockStaminaCost,
  RollDistance, MovementSpeed, SkillCooldown, StunResist, SlashResist, PierceResist,
  DamageTaken, ShieldReflect, FloorModifiers,
};
// clang-format on
inline constexpr int HeroStatCount = int(HeroStat::FloorModifiers) + 1;
