/*
 * Registers the marker component, which has no fields or behaviour of its own.
 */
#include "game/combat/damage/damageable_trigger.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(DamageableTrigger);
