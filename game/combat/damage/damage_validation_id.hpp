// The order of the damage pipeline: the contract of the whole fight, here and nowhere else.
#pragma once
#include <cstdint>

// A hit on a pool passes the handlers that stand at these places from top to bottom; each may change its damage, none
// stops it. Then the value drops, `DamageTaken` is raised and, if the pool is empty, `Death`. A place holds one
// handler.
enum class DamageValidationId : uint8_t {
  // What the attacker and the victim have to say for themselves.
  TriggerOnValidation,  // whatever reacts to being hit at all: a sleeping boss
  AttackerOutgoing,     // CharacterBase: the attacker's scale and his OutgoingDamageValidation
  FirstSelf,            // the victim's own first rule: immunities, the hero's roll
  SecondSelf,
  UMGlassSun,

  // Ways not to be hit.
  Parry,
  PerfectDodge,
  MaxArrowsDamageConstraint,  // also OtherHealthShield
  PercentageMaxDamageConstraint,
  BossDestructible,
  SharedSuffering,
  DungeonModifiers,
  Blocking,  // a raised shield or weapon

  // Ways to lose less.
  PlayerDamageTaken,
  EnergyShield,
  EnergyShieldOverflow,             // on the shield's own pool
  UMSicklePreResist,                // CharacterBase: these two note the damage before armour,
  UMScorpionSpearPiercePreResist,   //
  Armour,                           //   armour, its wear, and thorns,
  ModResists,                       //   resists of equipment and sets,
  BaseResist,                       //   innate ones (BaseArmour),
  UMScorpionSpearPiercePostResist,  //   and these two use what was noted
  UMSicklePostResist,

  // Life or death.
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
  EnergyShieldOverflow,  // what exceeds the maximum flows into the energy shield
  DeadPlayerHealBlock,   // a hero whose death was handled isn't healed
};
