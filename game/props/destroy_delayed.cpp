/*
 * Registers the component, whose behaviour is all in its header.
 */
#include "game/props/destroy_delayed.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(DestroyDelayed);
