#include "game/combat/weapons/equipment.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(Equipment);
REGISTER_TYPE(SkipSetupBonesTag);
