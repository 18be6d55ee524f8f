#include "game/combat/damage/fragile.hpp"

REGISTER_TYPE(Fragile);
