#include "game/props/pressure_plate.hpp"

REGISTER_TYPE(PressurePlate);
