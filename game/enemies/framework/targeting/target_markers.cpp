/*
 * Registers two marker components, which have no data or behaviour of their own.
 */
#include "game/enemies/framework/targeting/target_markers.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(SkipDetectingTarget);
REGISTER_TYPE(ExcludeRangedWeaponTarget);
