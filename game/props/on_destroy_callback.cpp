/*
 * Registers the component, whose event is raised in the header.
 */
#include "game/props/on_destroy_callback.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(OnDestroyCallback);
