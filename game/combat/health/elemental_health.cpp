/*
 * Registers the build-up pools one by one, since each is its own type; their behaviour comes from
 * the shared base.
 */
#include "game/combat/health/elemental_health.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(FireHealth);
REGISTER_TYPE(ElectroHealth);
REGISTER_TYPE(ColdHealth);
REGISTER_TYPE(AirHealth);
REGISTER_TYPE(EarthHealth);
REGISTER_TYPE(WaterHealth);
REGISTER_TYPE(PoisonHealth);
REGISTER_TYPE(PetrificationHealth);
REGISTER_TYPE(StunHealth);
REGISTER_TYPE(FatigueHealth);
REGISTER_TYPE(BleedHealth);
