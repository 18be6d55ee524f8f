/*
 * Holds the registration of the type Head, and no logic.
 */
#include "game/world/props/head.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(Head);
