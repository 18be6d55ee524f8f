// Build-up pools: an element must empty its pool before its status begins.
#pragma once
#include "game/combat/health/regenerating_pool.hpp"

class ElementalHealthBase : public RegeneratingPool {
 protected:
  ElementalHealthBase() : RegeneratingPool(0.1f, 2) {}
};

// These are separate classes only so that each pool can be found on a character by its type.
class FireHealth : public ElementalHealthBase {};
class ElectroHealth : public ElementalHealthBase {};
class ColdHealth : public ElementalHealthBase {};
class AirHealth : public ElementalHealthBase {};
class EarthHealth : public ElementalHealthBase {};
class WaterHealth : public ElementalHealthBase {};
class PoisonHealth : public ElementalHealthBase {};
class PetrificationHealth : public ElementalHealthBase {};
class StunHealth : public ElementalHealthBase {};
class FatigueHealth : public ElementalHealthBase {};
class BleedHealth : public ElementalHealthBase {};
