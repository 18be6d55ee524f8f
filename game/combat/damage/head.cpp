/*
 * Registers the head marker, which has no fields or behaviour.
 */
#include "game/combat/damage/head.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(Head);
