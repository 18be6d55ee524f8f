/*
 * Breaks the object by killing the Health it refers to.
 */
#include "game/combat/damage/fragile.hpp"
#include "game/combat/health/health.hpp"

REGISTER_TYPE(Fragile);

void Fragile::Break() { _health->Kill(); }
