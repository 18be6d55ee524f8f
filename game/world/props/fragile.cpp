/*
 * Does nothing but register the type Fragile with the engine.
 */
#include "game/world/props/fragile.hpp"

REGISTER_TYPE(Fragile);
