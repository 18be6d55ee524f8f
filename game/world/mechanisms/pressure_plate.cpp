/*
 * Registers PressurePlate as a type and holds no other code.
 */
#include "game/world/mechanisms/pressure_plate.hpp"

REGISTER_TYPE(PressurePlate);
