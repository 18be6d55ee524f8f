// All statuses except petrification (petrifiable.hpp). Only the ticks of fire and poison hurt. What happens when two
// statuses meet is decided by their carrier.
#pragma once
#include "game/combat/over_time/elemental_dot.hpp"

// Burning works against chill: each DamageTick, including the one on application, heals ColdHealth
// by CounteredShare.
struct Flammable : ElementalDot<FireHealth, ColdHealth> {
  Flammable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule,
                     {DamageType::Fire, DamageType::Burn, "BurningSkinnedRendererFx", "AudioEffect-fire-burning"},
                     whole) {}
};

// The list of countered pools is empty, so its ticks heal no other element.
struct Electriciable : ElementalDot<ElectroHealth> {
  Electriciable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule, {DamageType::Electro, DamageType::Shock, "ElectricitySkinnedRendererFx"}, whole) {}
};

// Counters two elements at once. A target that lacks FireHealth or AirHealth is no problem,
// because Counter ignores a null pool.
struct Wet : ElementalDot<WaterHealth, FireHealth, AirHealth> {
  Wet(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule, {DamageType::Water, DamageType::Wet, "WetSkinnedRendererFx"}, whole) {}
};

// A character that can freeze is animated at half speed while this status lasts, unless it is a boss.
struct Freezable : ElementalDot<ColdHealth, FireHealth> {
  // Defined in the .cpp file, since it also needs the animator, the character and the boss
  // interface.
  Freezable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole);
};

// Wet counters air just as this counters water, so while both run on one target, each heals the
// pool that the other drained.
struct Windable : ElementalDot<AirHealth, EarthHealth, WaterHealth> {
  Windable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule, {DamageType::Air, DamageType::Weathered, "WindSkinnedMeshRendererFx"}, whole) {}
};

// This works in one direction only: rooting heals PoisonHealth, but Poisonable doesn't counter
// EarthHealth.
struct Rootable : ElementalDot<EarthHealth, PoisonHealth> {
  Rootable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule, {DamageType::Earth, DamageType::Rooting, "EarthSkinnedMeshRendererFx"}, whole) {}
};

// Application and ticks share one damage type, so handlers must look at the TickDamageType tag of
// a hit to tell them apart.
struct Poisonable : ElementalDot<PoisonHealth> {
  Poisonable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule,
                     {DamageType::Poison, DamageType::Poison, "PoisonedSkinnedRendererFx", "AudioEffect-poisoned"},
                     whole) {}
};

// Without names for particles and sound, ShowOnSkin and PlaySound return at once, so the base
// class shows and plays nothing.
struct Stunable : ElementalDot<StunHealth> {
  Stunable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule, {DamageType::Stun, DamageType::Stun}, whole) {}
};

// Has neither particles nor sound, like Stunable, and counters no pool.
struct Fatigueable : ElementalDot<FatigueHealth> {
  Fatigueable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule, {DamageType::Fatigue, DamageType::Fatigue}, whole) {}
};
