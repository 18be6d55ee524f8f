/*
 * Registers the marker component, which has no behaviour of its own.
 */
#include "game/props/invisible_wall.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(InvisibleWall);
