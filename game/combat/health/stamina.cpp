/*
 * Registers the Stamina type; its regeneration comes entirely from RegeneratingPool.
 */
#include "game/combat/health/stamina.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(Stamina);
