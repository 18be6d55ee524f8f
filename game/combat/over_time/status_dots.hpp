// The ten statuses. Only the ticks of fire and poison hurt; what else one does is up to its carrier.
#pragma once
#include "game/combat/over_time/elemental_dot.hpp"

struct Flammable : ElementalDot<FireHealth, ColdHealth> {
  Flammable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule, {DamageType::Fire, DamageType::Burn, "AudioEffect-fire-burning"}, whole) {}
};

struct Electriciable : ElementalDot<ElectroHealth> {
  Electriciable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule, {DamageType::Electro, DamageType::Shock}, whole) {}
};

struct Wet : ElementalDot<WaterHealth, FireHealth, AirHealth> {
  Wet(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule, {DamageType::Water, DamageType::Wet}, whole) {}
};

struct Freezable : ElementalDot<ColdHealth, FireHealth> {
  Freezable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule, {DamageType::Cold, DamageType::Freeze}, whole) {}
};

struct Windable : ElementalDot<AirHealth, EarthHealth, WaterHealth> {
  Windable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule, {DamageType::Air, DamageType::Weathered}, whole) {}
};

struct Rootable : ElementalDot<EarthHealth, PoisonHealth> {
  Rootable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule, {DamageType::Earth, DamageType::Rooting}, whole) {}
};

struct Poisonable : ElementalDot<PoisonHealth> {
  Poisonable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule, {DamageType::Poison, DamageType::Poison, "AudioEffect-poisoned"}, whole) {}
};

struct Stunable : ElementalDot<StunHealth> {
  Stunable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule, {DamageType::Stun, DamageType::Stun}, whole) {}
};

struct Fatigueable : ElementalDot<FatigueHealth> {
  Fatigueable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule, {DamageType::Fatigue, DamageType::Fatigue}, whole) {}
};

struct Petrifiable : ElementalDot<PetrificationHealth> {
  Petrifiable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
      : ElementalDot(target, rule, {DamageType::Petrification, DamageType::Petrification}, whole) {}
};
