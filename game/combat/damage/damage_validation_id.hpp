// The order of the steps in the damage pipeline. The whole combat relies on it, and it is defined only here.
#pragma once
#include <cstdint>

// A hit on a pool (health, stamina) calls the handlers of these steps from top to bottom. Each may change the damage,
// but none can stop the hit. Then the value drops, `DamageTaken` is raised and, if the pool is empty, `Death`. A step
// has at most one handler.
enum class DamageValidationId : uint8_t {
  // The attacker's and the victim's own rules.
  TriggerOnValidation,  // for anything that reacts to every hit, such as an urn that brings a boss
  AttackerOutgoing,     // CharacterBase: the attacker's ApplyOutgoingDamage and OutgoingDamageValidation
  FirstSelf,            // the victim's own first rule, such as an immunity
  SecondSelf,
  UMGlassSun,

  // Parries, dodges and blocks, and rules that limit or scale the hit.
  Parry,
  PerfectDodge,
  MaxArrowsDamageConstraint,  // also used by OtherHealthShield
  PercentageMaxDamageConstraint,
  BossDestructible,
  SharedSuffering,
  DungeonModifiers,
  Blocking,  // a raised shield or weapon

  // The hero's powers, then energy shield, armour and resists.
  PlayerDamageTaken,
  EnergyShield,
  EnergyShieldOverflow,             // runs on the shield's own pool
  UMSicklePreResist,                // CharacterBase: remembers the damage before armour
  UMScorpionSpearPiercePreResist,   // CharacterBase: the same, for another weapon
  Armour,                           // CharacterBase: armour, its wear, and thorns
  ModResists,                       // CharacterBase: resists of equipment and sets
  BaseResist,                       // BaseArmour: innate resists
  UMScorpionSpearPiercePostResist,  // CharacterBase: adds a share of the damage before armour
  UMSicklePostResist,               // CharacterBase: uses what UMSicklePreResist remembered

  // After the armour: rules about the final damage.
  ShatterHit,  // on a frozen or petrified character
  DungeonTrapMinimumDamage,
  LethalGuard,  // what saves the hero from a blow that would kill him
  UMStyx,
  Lethal,          // CharacterBase: lethal, fixed and staged hits set the final damage
  FinisherVictim,  // CharacterBase: nobody steals the kill of a finisher
  Blow,            // CharacterBase: a staggering blow is noted for the reaction that follows
  LastSelf,        // the victim's own last rule
};

enum class HealValidationId : uint8_t {
  EnergyShieldOverflow,  // a share of what exceeds the maximum flows into the energy shield
  DeadPlayerHealBlock,   // a dead hero isn't healed
};
